#pragma once

#include <optional>

#include "service/media/Camera.h"
#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Center.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// The one desktop that somebody can show to everybody.
class SharedDesktop {
public:
    SharedDesktop(RtmpServer& server, Center& center, Script& script);

private:
    void start(const QString& name, bool isBesideCamera);
    void standStill();
    void stop();
    void followTool(const Person& host, const Value& order);
    void findTool();
    void copyToCdn(const QString& key);
    void show(const Value& status);

    RtmpServer& _server;
    Center& _center;
    std::optional<Camera> _camera;
    QString _host;                                           // whose own tool shares
    QString _key;                                            // of its stream
    std::shared_ptr<Timer> _search = make<Timer>(100, 100);  // for the tool's connection
    Value _status = Value::record({{"activation", false}});
};

}  // namespace aulivo::service
