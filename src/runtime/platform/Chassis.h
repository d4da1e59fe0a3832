#pragma once

#include <QDBusConnection>
#include <QDBusPendingReply>
#include <QDBusVariant>

namespace aulivo {

/// What kind of machine this is. Asks systemd's hostname service: whoever makes it early finds the answer there later.
class Chassis {
public:
    explicit Chassis(QDBusConnection bus = systemBus());
    ~Chassis();
    Chassis(const Chassis&) = delete;
    Chassis& operator=(const Chassis&) = delete;

    /// In systemd's words: "handset", "tablet", "laptop" and so on; empty when nobody knows.
    [[nodiscard]] QString kind();

    /// The same as the files below `root` have it, which the service reads, too.
    [[nodiscard]] static QString kindInFiles(const QString& root = QStringLiteral("/"));

private:
    /// The usual one can't be had before the application is there.
    [[nodiscard]] static QDBusConnection systemBus();

    QDBusConnection _bus;
    QDBusPendingReply<QDBusVariant> _answer;
};

}  // namespace aulivo
