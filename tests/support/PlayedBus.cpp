/*
 * Runs a private message bus for a test and plays programs on it. PlayedBus waits until its daemon
 * takes connections and hands out further ones, which it closes by name at the end. A
 * PlayedProgram registers for all paths and notes the calls it gets in handleMessage(), answering
 * from its table if it has one.
 */
#include "support/PlayedBus.h"

#include <gtest/gtest.h>

#include "support/waitFor.h"

namespace aulivo::testing {

PlayedBus::PlayedBus()
{
    // Its file is there a moment before it listens
    const bool isThere = waitFor([this] { return connect().isConnected() || !_daemon.isRunning(); });
    // The wait also ends when the daemon stops, so that is checked again, and its output tells
    // why.
    EXPECT_TRUE(isThere && _daemon.isRunning()) << _daemon.output().constData();
}

PlayedBus::~PlayedBus()
{
    for (const QString& name : _connections)
        QDBusConnection::disconnectFromBus(name);
}

QDBusConnection PlayedBus::connect()
{
    // Each try needs a new name, because Qt returns the existing connection for a known one, even
    // if it failed. The folder's path keeps several buses apart.
    _connections.append(_folder.path() + QString::number(_connections.size()));
    return QDBusConnection::connectToBus(_address, _connections.back());
}

PlayedProgram::PlayedProgram(PlayedBus& bus, const QString& name, Answers answers) : PlayedProgram(bus, name)
{
    _answers = std::move(answers);
}

PlayedProgram::PlayedProgram(PlayedBus& bus, const QString& name) : _bus(bus.connect())
{
    EXPECT_TRUE(_bus.registerVirtualObject("/", this, QDBusConnection::SubPath));
    EXPECT_TRUE(_bus.registerService(name));
}

PlayedProgram::~PlayedProgram()
{
    // The thread has to end before the members that handleMessage() uses are destroyed.
    _thread.quit();
    _thread.wait();
    _bus.unregisterObject("/");
}

void PlayedProgram::answerWhileTheTestIsBusy()
{
    // Calls are then handled in the other thread, even while the test blocks its own. Qt wants an
    // object to be moved from the thread it lives in.
    moveToThread(&_thread);
    _thread.start();
}

void PlayedProgram::tell(const QString& path, const QString& interface, const QString& signal,
                         const QVariantList& arguments)
{
    auto message = QDBusMessage::createSignal(path, interface, signal);
    message.setArguments(arguments);
    _bus.send(message);
}

bool PlayedProgram::handleMessage(const QDBusMessage& message, const QDBusConnection& bus)
{
    QStringList words{message.member()};
    for (const QVariant& argument : message.arguments())
        words.append(argument.toString());
    // With a table, an unknown method is left to Qt, which answers with an error, and is not noted
    // in heard.
    if (_answers && !_answers->contains(message.member()))
        return false;
    heard.append(words.join(' '));
    if (_answers)
        bus.send(message.createReply(_answers->at(message.member())));
    // The call counts as handled even without a table; as no reply was sent, the caller waits
    // until its own timeout.
    return true;
}

}  // namespace aulivo::testing
