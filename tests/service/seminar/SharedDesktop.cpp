#include "service/seminar/SharedDesktop.h"

namespace aulivo::service {
namespace {

const QString streamName = QStringLiteral("desktop");
const QString news = QStringLiteral("changeActiveSharingClient");

}  // namespace

SharedDesktop::SharedDesktop(RtmpServer& server, Center& center, Script& script) : _server(server), _center(center)
{
    script.teach("WHO shares a desktop", [this](const auto& words) { start(words[0], false); });
    script.teach("WHO shares a desktop beside the camera", [this](const auto& words) { start(words[0], true); });
    script.teach("the desktop closes", this, &SharedDesktop::stop);
    server.application("center").stream(streamName).setCopies({&server.application("cdn").stream("sharing")});
    center.listenToEntering([this](const Person& person) {
        if (_camera)
            _center.call(person, news, _status);
    });
}

void SharedDesktop::start(const QString& name, bool isBesideCamera)
{
    const TestMovie desktop{
        .width = 1024, .height = 768, .framesPerSecond = 5, .audioCodec = {}, .title = name + u" desktop"_s};
    _camera.emplace(desktop, _server.uri(u"studio/"_s + streamName));
    _status = Value::record({{"activation", true},
                             {"sharingKey", streamName},
                             {"name", _center.person(name).name},
                             {"useAsMultiCamera", isBesideCamera},
                             {"captureWidth", desktop.width},
                             {"captureHeight", desktop.height},
                             {"bitrate", 800},
                             {"framerate", desktop.framesPerSecond}});
    _center.broadcast(news, _status);
}

void SharedDesktop::stop()
{
    _camera.reset();
    _status = Value::record({{"activation", false}});
    _center.broadcast(news, _status);
}

}  // namespace aulivo::service
