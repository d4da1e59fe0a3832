#pragma once

#include <QProcess>
#include <QTemporaryDir>

#include "runtime/time/Timer.h"
#include "service/rtmp/RtmpServer.h"

namespace aulivo::service {

/// A server with something on it: a live stream with figures once a second, and a recording.
class Demonstration final : public Object {
public:
    explicit Demonstration(quint16 port) : _server(port) {}
    ~Demonstration() override;

    [[nodiscard]] QString addresses() const;

protected:
    void initialize() override;

private:
    void sendFigures();

    RtmpServer _server;
    QTemporaryDir _folder;
    QProcess _camera;
    std::shared_ptr<Timer> _eachSecond = make<Timer>(1000);
};

}  // namespace aulivo::service
