#pragma once

#include <QTemporaryDir>

#include "support/Program.h"

namespace aulivo::testing {

/// nginx with its RTMP module, on a port of its own. All it writes goes into a folder of its own: an ordinary user's
/// may not write into its usual ones.
class NginxServer {
public:
    static inline const QString liveStreams =
        QStringLiteral("rtmp { access_log off; server { listen 127.0.0.1:%1; application live { live on; } } }");
    [[nodiscard]] static QString recordingsIn(const QString& folder);  ///< as the application "films"
    /// Of a web server. By itself it ends each connection behind its answer; `customs` are directives of nginx's.
    [[nodiscard]] static QString proxyFor(int port, const QString& customs = QStringLiteral("keepalive_timeout 0;"));

    explicit NginxServer(const QString& service = liveStreams);  ///< as nginx wants it told; "%1" is its port

    [[nodiscard]] bool begins();  ///< waits until it takes connections; false when it doesn't come to that
    [[nodiscard]] quint16 port() const { return static_cast<quint16>(_port); }
    [[nodiscard]] QString uri(const QString& path) const;
    [[nodiscard]] const QByteArray& output() { return _program->output(); }

private:
    [[nodiscard]] QString writeConfiguration(const QString& service) const;
    [[nodiscard]] bool takesConnections() const;

    QTemporaryDir _folder;
    int _port;
    std::optional<Program> _program;
};

}  // namespace aulivo::testing
