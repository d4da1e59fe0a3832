/*
 * Runs one reading over one connection. Once connected, didConnect lets the subclass ask for data,
 * and each getFsoData leads to didLoadFso or to an error. Both ways out, complete and sendError,
 * release the reader and the connection before the outcome is dispatched.
 */
#include "ondemand/loading/AbstractLoadFsoAction.h"

#include "ondemand/loading/OndemandLoadDataEvent.h"

namespace aulivo {

using Self = AbstractLoadFsoAction;

void AbstractLoadFsoAction::connect(const Server& server, const QString& url,
                                    const ServerConnectionManager::Arguments& arguments)
{
    using Connection = ConnectionManagerEvent;
    _server = server;
    _server->addEventListener(Connection::DID_CONNECT, {this, &Self::didConnect});
    _server->addEventListener(
        {Connection::CONNECTION_ERROR, Connection::CONNECTION_UNKNOWN_ERROR, Connection::ILLEGAL_CLOSE},
        {this, &Self::connectionFailed});
    _server->connect(url, arguments);
}

void AbstractLoadFsoAction::destroy()
{
    if (const auto reader = std::exchange(_reader, nullptr))
        reader->removeEvent();
    if (const auto server = std::exchange(_server, nullptr)) {
        server->removeEventListenersOf(this);
        server->close();
    }
}

void AbstractLoadFsoAction::connectionFailed(ConnectionManagerEvent& event)
{
    // An unknown error while the connection still stands does not end the loading.
    const bool isMereNews = event.type() == ConnectionManagerEvent::CONNECTION_UNKNOWN_ERROR && _server->isConnected();
    if (!isMereNews)
        sendError();
}

void AbstractLoadFsoAction::getFsoData(const QString& path)
{
    // One reader serves all files of a connection, so its listeners are added only once; destroy
    // drops it together with the server it was made for.
    if (!_reader) {
        _reader = make<SharedObjectManager>(_server);
        _reader->addEventListener(SharedObjectManager::DID_GET_DATA,
                                  {this, [this](Event& event) { didLoadFso(event.value()); }});
        _reader->addEventListener(SharedObjectManager::ERROR, {this, &Self::sendError});
    }
    _reader->getData(path);
}

void AbstractLoadFsoAction::complete()
{
    finish(OndemandLoadDataEvent::DID_COMPLETE);
}

void AbstractLoadFsoAction::sendError()
{
    finish(OndemandLoadDataEvent::DID_ERROR);
}

void AbstractLoadFsoAction::finish(const QString& outcome)
{
    // Goes through the subclass's destroy too, so listeners of the outcome find server() already
    // empty.
    destroy();
    dispatchEvent(make<OndemandLoadDataEvent>(outcome));
}

}  // namespace aulivo
