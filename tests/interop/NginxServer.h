#pragma once

#include <QTemporaryDir>

#include "support/Program.h"

namespace aulivo::testing {

/// nginx with its RTMP module, on a port of its own.
class NginxServer {
public:
    static inline const QString liveStreams =
        QStringLiteral("rtmp { server { listen 127.0.0.1:%1; application live { live on; } } }");

    explicit NginxServer(const QString& service = liveStreams);  ///< as nginx wants it told; "%1" is the port

    [[nodiscard]] bool isReady() const;  ///< takes connections
    [[nodiscard]] QString uri(const QString& path) const;
    [[nodiscard]] const QByteArray& output() { return _program->output(); }

private:
    [[nodiscard]] QString writeConfiguration(const QString& service) const;

    QTemporaryDir _folder;
    int _port;
    std::optional<Program> _program;
};

}  // namespace aulivo::testing
