/*
 * Keeps the handlers for a connection's calls and results, in lists by method name, and answers
 * simple questions about the connection underneath. Subclasses supply that connection through
 * netConnection() and fetch the handlers with callHandlers() and resultHandlers(). Handlers whose
 * owners are gone are left out when a list is read, and cleared from it when another is added.
 */
#include "net/ConnectionProxy.h"

#include <algorithm>

#include "net/video/AdaptiveBitrateDynamicStream.h"

namespace aulivo {
namespace {

// Removes only the first match: one that was registered twice is still called once afterwards. An
// unknown method or handler gives an empty Handler.
template <class Handler>
Handler takeFirst(QHash<QString, std::vector<Handler>>& all, const QString& method, const Handler& handler)
{
    const auto handlers = all.find(method);
    if (handlers == all.end())
        return {};
    const auto found = std::ranges::find(*handlers, handler);
    if (found == handlers->end())
        return {};
    // Copied first, as erase() invalidates the iterator.
    const Handler removed = *found;
    handlers->erase(found);
    return removed;
}

/// Those whose owners still live.
template <class Handler>
std::vector<Handler> living(std::vector<Handler> handlers)
{
    std::erase_if(handlers, [](const Handler& handler) { return !handler; });
    return handlers;
}

template <class Handler>
void append(std::vector<Handler>& handlers, const Handler& handler)
{
    // Clearing here keeps a list from growing when owners come and go without removing their
    // handlers.
    handlers = living(std::move(handlers));
    handlers.push_back(handler);
}

}  // namespace

bool ConnectionProxy::isConnected() const
{
    const auto connection = netConnection();
    return connection && connection->isConnected();
}

QString ConnectionProxy::uri() const
{
    const auto connection = netConnection();
    return connection ? connection->uri() : QString();
}

void ConnectionProxy::addCallHandler(const QString& method, const CallHandler& handler)
{
    append(_callHandlers[method], handler);
}

ConnectionProxy::CallHandler ConnectionProxy::removeCallHandler(const QString& method, const CallHandler& handler)
{
    return takeFirst(_callHandlers, method, handler);
}

void ConnectionProxy::addResultHandler(const QString& method, const ResultHandler& handler)
{
    append(_resultHandlers[method], handler);
}

ConnectionProxy::ResultHandler ConnectionProxy::removeResultHandler(const QString& method, const ResultHandler& handler)
{
    return takeFirst(_resultHandlers, method, handler);
}

void ConnectionProxy::monitorAlive(const Callback<void()>& answered)
{
    // While not connected nothing is asked, and `answered` isn't called.
    if (isConnected())
        netConnection()->ask(answered);
}

std::shared_ptr<AdaptiveBitrateDynamicStream> ConnectionProxy::createAdaptiveBitrateDynamicStream() const
{
    return isConnected() ? make<AdaptiveBitrateDynamicStream>(netConnection()) : nullptr;
}

std::shared_ptr<SharedObject> ConnectionProxy::createSharedObject(const QString&, bool, bool)
{
    return nullptr;
}

std::vector<ConnectionProxy::CallHandler> ConnectionProxy::callHandlers(const QString& method) const
{
    // value() gives a copy, so handlers may add or remove others while the caller goes through the
    // list. It also makes no entry for an unknown method, which matters to awaitsResults().
    return living(_callHandlers.value(method));
}

std::vector<ConnectionProxy::ResultHandler> ConnectionProxy::resultHandlers(const QString& method) const
{
    return living(_resultHandlers.value(method));
}

}  // namespace aulivo
