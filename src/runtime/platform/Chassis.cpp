#include "runtime/platform/Chassis.h"

#include <QDBusMessage>
#include <QFile>
#include <QRegularExpression>

namespace aulivo {
namespace {

/// The service may have to be started for us. Nobody waits longer for their first screen: the files tell, too.
constexpr int patienceMs = 200;

QString contents(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
}

}  // namespace

Chassis::Chassis(QDBusConnection bus) : _bus(std::move(bus))
{
    auto question = QDBusMessage::createMethodCall("org.freedesktop.hostname1", "/org/freedesktop/hostname1",
                                                   "org.freedesktop.DBus.Properties", "Get");
    question << "org.freedesktop.hostname1" << "Chassis";
    _answer = _bus.asyncCall(question, patienceMs);
}

Chassis::~Chassis()
{
    QDBusConnection::disconnectFromBus(_bus.name());
}

QDBusConnection Chassis::systemBus()
{
    return QDBusConnection::connectToBus(QDBusConnection::SystemBus, "chassis");
}

QString Chassis::kind()
{
    _answer.waitForFinished();
    return _answer.isValid() ? _answer.value().variant().toString() : kindInFiles();
}

QString Chassis::kindInFiles(const QString& root)
{
    static const QRegularExpression setting("^CHASSIS=[\"']?(\\w+)", QRegularExpression::MultilineOption);
    const QString chosen = setting.match(contents(root + "etc/machine-info")).captured(1);
    // The device tree ends its texts with a null
    return chosen.isEmpty() ? contents(root + "proc/device-tree/chassis-type").remove(QChar::Null) : chosen;
}

}  // namespace aulivo
