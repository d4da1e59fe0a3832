/*
 * Sends the own camera and microphone to the streaming server in one upstream. `publish` needs a
 * stream, and `createStream` needs a connection; where that is missing, the wish to publish is
 * remembered, the server may be connected, and `didConnect` leads through `createStream` back to
 * `publish`. Changed devices are attached to the running stream, which an H.264 stream answers
 * with a new start for the camera. Results go out as events, and the end of the connection or of
 * the seminar resets it all.
 */
#include "foundation/video/HostPublishStream.h"

#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/join/ConnectLiveStreamingServerAction.h"
#include "foundation/join/DisconnectLiveStreamingServerAction.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/PublishStreamEvent.h"
#include "foundation/video/publishQuery.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "net/video/LiveStreamManager.h"
#include "net/video/StreamingConsts.h"
#include "runtime/media/streams/PublishStream.h"

namespace aulivo {

using Told = PublishStreamEvent;

namespace {

void trace(const QString& text)
{
    DebugTrace::sendLog(u"[PublishStream] "_s + text);
}

}  // namespace

void HostPublishStream::initialize()
{
    const auto camera = LocalCamera::getInstance();
    camera->addEventListener({LocalCameraEvent::CHANGE, LocalCameraEvent::INITIALIZE},
                             {this, &HostPublishStream::cameraChanged});
    camera->addEventListener(LocalCameraEvent::UPDATE_MODE, {this, &HostPublishStream::cameraModeChanged});
    LocalMicrophone::getInstance()->addEventListener({LocalMicrophoneEvent::CHANGE, LocalMicrophoneEvent::INITIALIZE},
                                                     {this, &HostPublishStream::microphoneChanged});
    // Not from the live core: each seminar has another one
    const auto center = NotificationCenter::getDefaultCenter();
    for (const InternedName end : {SeminarSDKNotificationNames::nDidDisconnectFromStreamingServer,
                                   SeminarSDKNotificationNames::nDidDisconnectSeminar})
        center->addObserver({this, [this] { reset(); }}, end);
}

void HostPublishStream::tell(const QString& type)
{
    dispatchEvent(make<Told>(type));
}

bool HostPublishStream::enabledAttachingMicrophone()
{
    const auto me = MyUserData::getInstance();
    const auto define = LiveDefine::getInstance();
    // The sampling rate belongs to the role, and 0 means no sound. A speaker with a speaker rate
    // of 0 stays without microphone, even if the presenter's rate is above 0.
    return (me->asHost() && define->presenterAudioSamplingrate() > 0) ||
           (me->isSpeaker() && define->speakerAudioSamplingrate() > 0);
}

// The stream

std::shared_ptr<PublishStream> HostPublishStream::createStream()
{
    if (!LiveServerConnectionManager::streaming()->isConnected()) {
        tell(Told::DID_ERROR_CREATION_WHILE_DISCONNECT);
        // Connecting goes on after this method has returned. The caller gets the stream as it was,
        // which is null if there was none, and `publish` relies on that.
        if (LiveCore::getInstance()->environmentVars().enabledUploadStream)
            connectToStreamingServer();
        return _stream;
    }
    const auto streams = LiveStreamManager::getInstance();
    if (const auto old = std::exchange(_stream, nullptr)) {
        // Comes before the closing, so that a status of the old stream can't clear `_isPublishing`
        // or end the connection while the new one is set up.
        old->removeEventListenersOf(this);
        streams->close(old);
    }
    _stream = streams->createUpStream();
    _stream->addEventListener(StatusEvent::netStatus, {this, &HostPublishStream::statusReceived});
    _stream->attachCamera(LocalCamera::getInstance()->camera());
    if (enabledAttachingMicrophone())
        _stream->attachMicrophone(LocalMicrophone::getInstance()->microphone());
    tell(Told::DID_COMPLETE_CREATION_STREAM);
    // The flag is taken back before publishing, so one wish leads to one publish. The codec is
    // that of the last `publish`, or the LiveCore's choice if there was none since the reset.
    if (std::exchange(_isPublishAwaited, false)) {
        trace(u"didCompleteCreationStream"_s);
        publish(_useH264.value_or(LiveCore::publishAsH264()));
    }
    return _stream;
}

void HostPublishStream::publish(bool useH264, const QString& publishName)
{
    if (_isPublishing) {
        trace(u"already published."_s);
        return tell(Told::DID_ERROR_ALREADY_PUBLISHING);
    }
    _useH264 = useH264;
    // Otherwise `createStream` would publish by itself, and this call would then publish the same
    // stream once more.
    _isPublishAwaited = false;
    if (!_stream && !createStream()) {
        // There is no stream yet. The next `createStream` that finds a connection will carry the
        // wish out.
        _isPublishAwaited = true;
        return;
    }
    const auto selection = LocalCamera::getInstance();
    const auto camera = selection->camera();
    const QString name = publishName.isEmpty() ? MyUserData::getInstance()->pid : publishName;
    // The query tells the server the codec, the bitrate, the frame rate, which is 0 without
    // camera, and whether sound comes along. It is joined to the name with a question mark.
    const QString codec =
        useH264 ? StreamingConsts::PUBLISHING_VIDEO_CODEC_H264 : StreamingConsts::PUBLISHING_VIDEO_CODEC_H263;
    const QString nameWithQuery = name + u'?' +
                                  publishQuery(codec, selection->kbitPerSecond(),
                                               camera ? camera->framesPerSecond() : 0, enabledAttachingMicrophone());
    trace(nameWithQuery);
    // Set before the server has confirmed, so that a second call in the meantime is turned away. A
    // refused name clears it again in `statusReceived`.
    _isPublishing = true;
    _stream->setVideoEncoding(useH264 ? std::optional(H264Settings{u"baseline"_s, u"5"_s}) : std::nullopt);
    _stream->publish(nameWithQuery);
}

void HostPublishStream::unpublish()
{
    // The member is null before the stream closes, so a repeated call ends in the error below
    // instead of closing twice.
    const auto stream = std::exchange(_stream, nullptr);
    if (!stream) {
        trace(u"already unpublished."_s);
        return tell(Told::DID_ERROR_ALREADY_UNPUBLISHING);
    }
    trace(u"unpublished."_s);
    stream->removeEventListenersOf(this);
    LiveStreamManager::getInstance()->close(stream);
    // With the listener gone no status will clear the flag, so it has to happen here.
    _isPublishing = false;
}

void HostPublishStream::statusReceived(StatusEvent& event)
{
    const QString code = event.code();
    if (code == u"NetStream.Publish.Start") {
        _isPublishing = true;
    } else if (code == u"NetStream.Publish.BadName") {
        _isPublishing = false;
    } else if (code == u"NetStream.Unpublish.Success") {
        _isPublishing = false;
        // For one of the audience the end of publishing also ends the connection to the streaming
        // server. A host stays connected.
        if (MyUserData::getInstance()->asAudience())
            make<DisconnectLiveStreamingServerAction>()->run();
    }
    // Passed on whatever the code, and only after the flag is up to date.
    dispatchEvent(share(&event));
}

/// For what an H.264 stream can't change while it runs.
void HostPublishStream::publishAgain()
{
    // The stream object stays, along with its listener and devices. The flag is cleared by hand
    // because `publish` would otherwise refuse as already publishing.
    _stream->close();
    _isPublishing = false;
    publish(isH264());
}

void HostPublishStream::reset()
{
    // Both the end of the connection and that of the seminar lead here. The second finds no
    // stream, and without this check it would report an error for it.
    if (_stream)
        unpublish();
    _useH264.reset();
    _isPublishAwaited = false;
    dropConnectAction();
}

// The server

void HostPublishStream::connectToStreamingServer()
{
    const auto center = LiveServerConnectionManager::center();
    if (!center->isConnected())
        return tell(Told::DID_ERROR_CREATION_WHILE_DISCONNECT);
    // The address is taken from the connection to the center server, which is why that one must
    // stand first.
    const QString url = center->connectionProxy()->uri();
    trace(u"connectToStreamingServer streamingServerURL="_s + url);
    // An earlier attempt is given up, so that only the latest can answer.
    dropConnectAction();
    _connectAction = make<ConnectLiveStreamingServerAction>();
    _connectAction->addEventListener(ConnectLiveEvent::DID_COMPLETE_CONNECT_SEMINAR,
                                     {this, &HostPublishStream::didConnect});
    _connectAction->addEventListener(ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
                                     {this, &HostPublishStream::didNotConnect});
    constexpr bool skipProtocolCheck = true;
    _connectAction->run(skipProtocolCheck, url);
}

void HostPublishStream::didConnect()
{
    trace(u"didCompleteConnectSeminar"_s);
    dropConnectAction();
    dispatchEvent(make<ConnectLiveEvent>(ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER));
    // Set even if nobody had called `publish`: a connection made from `createStream` ends in
    // publishing too.
    _isPublishAwaited = true;
    createStream();
}

void HostPublishStream::didNotConnect(ConnectLiveErrorEvent& event)
{
    trace(u"didConnectToStreamingServerError"_s);
    // Only the attempt is dropped. A wish to publish remains for the next stream that can be
    // created.
    dropConnectAction();
    dispatchEvent(share(&event));
}

void HostPublishStream::dropConnectAction()
{
    // This runs inside the action's own events too, and the local pointer keeps the action alive
    // until `destroy` is done. The listeners go first, so nothing it still tells arrives here.
    if (const auto action = std::exchange(_connectAction, nullptr)) {
        action->removeEventListenersOf(this);
        action->destroy();
    }
}

// Devices

void HostPublishStream::cameraChanged(LocalCameraEvent& event)
{
    if (!_stream)
        return;
    _stream->attachCamera(event.device());
    // A stream in the other codec goes on with the new camera. Without a device there is nothing
    // to start again for.
    if (event.device() && isH264())
        publishAgain();
}

void HostPublishStream::cameraModeChanged(LocalCameraEvent& event)
{
    if (_stream && isH264())
        publishAgain();
    dispatchEvent(share(&event));
}

void HostPublishStream::microphoneChanged(LocalMicrophoneEvent& event)
{
    // A new microphone needs no new start, but it is attached only where the role may be heard.
    if (_stream && enabledAttachingMicrophone())
        _stream->attachMicrophone(event.device());
}

}  // namespace aulivo
