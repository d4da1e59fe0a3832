#include "support/PlayedBus.h"

#include <gtest/gtest.h>

#include "support/waitFor.h"

namespace aulivo::testing {

PlayedBus::PlayedBus()
{
    const bool isThere = waitFor([this] { return QFile::exists(_folder.filePath("bus")) || !_daemon.isRunning(); });
    EXPECT_TRUE(isThere && _daemon.isRunning()) << _daemon.output().constData();
}

PlayedBus::~PlayedBus()
{
    for (const QString& name : _connections)
        QDBusConnection::disconnectFromBus(name);
}

QDBusConnection PlayedBus::connect()
{
    _connections.append(_folder.path() + QString::number(_connections.size()));
    return QDBusConnection::connectToBus(_address, _connections.back());
}

PlayedProgram::PlayedProgram(PlayedBus& bus, const QString& name, Answers answers)
    : _bus(bus.connect()), _answers(std::move(answers))
{
    EXPECT_TRUE(_bus.registerVirtualObject("/", this, QDBusConnection::SubPath));
    EXPECT_TRUE(_bus.registerService(name));
}

PlayedProgram::~PlayedProgram()
{
    _thread.quit();
    _thread.wait();
    _bus.unregisterObject("/");
}

void PlayedProgram::answerWhileTheTestIsBusy()
{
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
    const auto answer = _answers.find(message.member());
    if (answer == _answers.end())
        return false;
    QStringList words{message.member()};
    for (const QVariant& argument : message.arguments())
        words.append(argument.toString());
    heard.append(words.join(' '));
    if (!isHanging)
        bus.send(message.createReply(answer->second));
    return true;
}

}  // namespace aulivo::testing
