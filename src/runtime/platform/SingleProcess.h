#pragma once

#include <QStringList>
#include <memory>

class QLocalServer;
class QLocalSocket;

namespace aulivo {

/// Sees to it that an application runs once for a user. A second start hands its arguments to the first, which hears
/// them as "invoke", and ends. While the first one closes, the second waits and takes its place.
class SingleProcess {
public:
    explicit SingleProcess(const QString& applicationName);
    ~SingleProcess();
    SingleProcess(const SingleProcess&) = delete;
    SingleProcess& operator=(const SingleProcess&) = delete;

    /// True when another process has taken the arguments; else this process is the one from now on.
    [[nodiscard]] bool handOver(const QStringList& arguments);

private:
    void listen();
    void hear(QLocalSocket& laterStart);

    QString _path;
    std::unique_ptr<QLocalServer> _server;
    bool _isClosing = false;
};

}  // namespace aulivo
