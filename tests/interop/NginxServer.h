#pragma once

#include <QTemporaryDir>

#include "support/Program.h"

namespace aulivo::testing {

/// nginx with its RTMP module, on a port of its own: live streams under "live".
class NginxServer {
public:
    NginxServer();

    [[nodiscard]] bool isReady() const;  ///< takes connections
    [[nodiscard]] QString uri(const QString& path) const;
    [[nodiscard]] const QByteArray& output() { return _program->output(); }

private:
    [[nodiscard]] QString writeConfiguration() const;

    QTemporaryDir _folder;
    int _port;
    std::optional<Program> _program;
};

}  // namespace aulivo::testing
