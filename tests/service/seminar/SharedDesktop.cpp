/*
 * Shows one desktop at a time, either a test picture that a script starts or the stream of a
 * host's own tool. Both ways end in show(), which keeps the status and broadcasts it; who enters
 * later gets the kept status. For a tool, followTool() only notes the host and the key, and a
 * timer then calls findTool() until the tool's connection is there. copyToCdn() also puts the
 * stream on the CDN.
 */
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
    script.teach("the desktop stands still", this, &SharedDesktop::standStill);
    script.teach("the desktop closes", this, &SharedDesktop::stop);
    center.listenToEntering([this](const Person& person) {
        // Newcomers hear nothing while no desktop is shown.
        if (_status["activation"].truth())
            _center.call(person, news, _status);
    });
    _search->addEventListener(Timer::timer, [this] { findTool(); });
    center.setAnswer("setSkiro3Client", [this](const Person& asking, const Value& order) {
        followTool(asking, order);
        return nullptr;
    });
}

void SharedDesktop::start(const QString& name, bool isBesideCamera)
{
    const TestMovie desktop{
        .width = 1024, .height = 768, .framesPerSecond = 5, .audioCodec = {}, .title = name + u" desktop"_s};
    // Set up before the camera exists, so that nothing it sends can miss the copy.
    copyToCdn(streamName);
    // Takes the place of a camera that still runs from an earlier start.
    _camera.emplace(desktop, _server.application("center").stream(streamName));
    show(Value::record({{"activation", true},
                        {"sharingKey", streamName},
                        {"name", _center.person(name).name},
                        {"useAsMultiCamera", isBesideCamera},
                        {"captureWidth", desktop.width},
                        {"captureHeight", desktop.height},
                        {"bitrate", 800},
                        {"framerate", desktop.framesPerSecond}}));
}

/// Some tools send only what moves.
void SharedDesktop::standStill()
{
    if (_camera)
        _camera->rest();
}

void SharedDesktop::stop()
{
    // Does nothing for a host's tool, which publishes by itself; then only the news counts.
    _camera.reset();
    show(Value::record({{"activation", false}}));
}

/// A host's own sharing tool publishes.
void SharedDesktop::followTool(const Person& host, const Value& order)
{
    // A new order ends the search for the former one, whose key is about to be overwritten.
    _search->reset();
    if (!order["mode"].truth())
        return stop();
    _host = host.name;
    _key = order["sharingKey"].toText();
    _search->start();
}

/// What there is to say about its stream, the tool says when it connects.
void SharedDesktop::findTool()
{
    auto& center = _server.application("center");
    const auto tool = std::ranges::find_if(center.clients(), [this](const auto& client) {
        const auto& told = client->connectArguments();
        // The tool is told from other clients by the number of its arguments and by the key, which
        // has to be the one the host named. The size is checked first: it makes the indexes up to
        // 10, used below, valid.
        return client->isConnected() && told.size() == 11 && told[2] == Value(_key);
    });
    // Not there yet; the next tick of the timer looks again.
    if (tool == center.clients().end())
        return;
    _search->stop();
    copyToCdn(_key);
    const auto& told = (*tool)->connectArguments();
    show(Value::record({{"activation", true},
                        {"sharingKey", _key},
                        {"name", _host},
                        {"useAsMultiCamera", told[3]},
                        {"captureWidth", told[5]},
                        {"captureHeight", told[6]},
                        {"bitrate", told[9]},
                        {"framerate", told[10]}}));
}

void SharedDesktop::copyToCdn(const QString& key)
{
    // Whatever the key, the CDN has it as "sharing", the name that the settings give to clients.
    _server.application("center").stream(key).setCopies({&_server.application("cdn").stream("sharing")});
}

void SharedDesktop::show(const Value& status)
{
    // Kept before it is broadcast, for those who enter later.
    _status = status;
    _center.broadcast(news, _status);
}

}  // namespace aulivo::service
