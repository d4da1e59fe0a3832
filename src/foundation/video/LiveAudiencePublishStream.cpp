/*
 * Publishes the camera and microphone of one member of the audience while on air. The keeper
 * stands for that state: it calls connect when a connection is wanted, and a successful connect
 * leads to startPublishing. That method checks all conditions itself, so connects, device changes,
 * retries and the end of silence can all simply call it. A lost connection closes the stream and
 * is reported to the keeper, while a change of device or a refused name closes the stream and
 * opens another.
 */
#include "foundation/video/LiveAudiencePublishStream.h"

#include "core/DebugTrace.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/join/DisconnectLiveStreamingServerAction.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/AudienceLocalDeviceInfo.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "net/ConnectServerAction.h"
#include "net/NetworkWatch.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PublishStream.h"

namespace aulivo {

using Servers = LiveServerConnectionManager;

void LiveAudiencePublishStream::initialize()
{
    followDevices();
    _connector->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &LiveAudiencePublishStream::didConnect});
    _connector->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR, {this, &LiveAudiencePublishStream::wasLost});
    // A failed attempt and the break of a standing connection end in the same handler, so the
    // keeper hears of both alike.
    Servers::streaming()->addEventListener(ConnectionManagerEvent::ILLEGAL_CLOSE,
                                           {this, &LiveAudiencePublishStream::wasLost});
    // Fires every 900,000 ms, which is 15 minutes, on air or not. The check for a connection keeps
    // the call from going out without one.
    _monitor->addEventListener(Timer::timer, {this, [] {
                                                  if (Servers::streaming()->isConnected())
                                                      Servers::streaming()->calling(u"monitorAlive"_s);
                                              }});
    _monitor->start();
    _retry->addEventListener(Timer::timer, {this, &LiveAudiencePublishStream::publishAnew});
}

void LiveAudiencePublishStream::destroy()
{
    // Listening ends before the disconnect, so that what the disconnect sets off isn't handled
    // here any more.
    _monitor->stop();
    stopListening();
    setOnAir(false);
}

// The server

void LiveAudiencePublishStream::setOnAir(bool isOnAir)
{
    // A keeper exists exactly while on air, so a repeated call with the same value changes
    // nothing.
    if (isOnAir == (_keeper != nullptr))
        return;
    // Each real change of state clears the silence: whoever goes on air again starts out sending.
    _isSilent = false;
    if (!isOnAir)
        return disconnect();
    _keeper =
        LiveCore::getInstance()->network()->keep(Servers::streaming(), {this, &LiveAudiencePublishStream::connect});
    _keeper->isLeftHanging = true;  // the stream that is sent over it goes on by itself, and would be refused anew
    _keeper->secondsOfSilence = [] { return LiveStreamManager::secondsOfSilence(ConnectionType::STREAMING); };
    // The relay serves then what the speaker watches, and does so to the end of the turn: each way back is a break
    _keeper->onTurn = {this, [this] {
                           // Only the turn for the worse is passed on. The flag is cleared in
                           // disconnect, not when the connection recovers.
                           if (!_keeper->isSound())
                               LiveStreamManager::getInstance()->setStreamingHangs(true);
                       }};
    // Comes last, because the keeper's settings above must be in place before the first attempt.
    _keeper->connectNow();
}

void LiveAudiencePublishStream::setSilent(bool isSilent)
{
    // Off air there is no keeper, so silence can't be set ahead of time.
    _isSilent = isSilent && _keeper;
    if (_isSilent)
        stopPublishing();
    else
        startPublishing();
}

/// It runs where the center server does.
void LiveAudiencePublishStream::connect()
{
    // The address is read at each attempt, so a retry follows the center server if it has moved.
    _connector->connect(ConnectionType::STREAMING, Servers::center()->connectionProxy()->uri(),
                        {ConnectionType::MODE_STREAMING, MyUserData::getInstance()->pid});
}

void LiveAudiencePublishStream::didConnect()
{
    _keeper->connected();
    startPublishing();
}

/// The seminar takes the user for a speaker all the same.
void LiveAudiencePublishStream::wasLost()
{
    // The stream has to go first: startPublishing returns while _stream is set, and the next
    // didConnect would then publish nothing.
    stopPublishing();
    if (_keeper)
        _keeper->lost();
}

void LiveAudiencePublishStream::disconnect()
{
    // With the keeper gone first, a loss reported during the steps below asks for no new
    // connection.
    _keeper.reset();
    _connector->destroy();
    stopPublishing();
    LiveStreamManager::getInstance()->setStreamingHangs(false);
    make<DisconnectLiveStreamingServerAction>()->run();
}

// The stream

void LiveAudiencePublishStream::startPublishing()
{
    // One active device is enough to publish.
    const bool hasDevice = AudienceLocalDeviceInfo::isActiveCamera() || AudienceLocalDeviceInfo::isActiveMic();
    if (_stream || !_keeper || _isSilent || !hasDevice || !Servers::streaming()->isConnected())
        return;
    _stream = LiveStreamManager::getInstance()->createUpStream();
    _stream->addEventListener(StatusEvent::netStatus,
                              {this, [this](StatusEvent& event) {
                                   DebugTrace::sendLog(u"[LiveAudiencePublishStream] "_s + event.code());
                                   // The name may still be taken by the stream of a lost
                                   // connection. The timer runs once per restart, and 3 s later
                                   // publishAnew tries again; another refusal starts it anew.
                                   if (event.code() == u"NetStream.Publish.BadName"_s)
                                       _retry->restart();
                               }});
    const auto microphone = LocalMicrophone::getInstance();
    microphone->setRate(Value(LiveDefine::getInstance()->speakerAudioSamplingrate()).toInt32());
    _stream->attachCamera(LocalCamera::getInstance()->camera());
    _stream->attachMicrophone(microphone->microphone());
    // The query follows the id after a question mark: id "42" and query "a=1" give "42?a=1".
    _stream->publish(MyUserData::getInstance()->pid + u'?' + AudienceLocalDeviceInfo::streamNameQuery());
}

void LiveAudiencePublishStream::stopPublishing()
{
    // A retry still pending would break off a newer stream. If a device changes 1 s after a
    // refusal, the timer would otherwise fire 2 s into the stream that replaced it.
    _retry->stop();
    if (const auto stream = std::exchange(_stream, nullptr))
        LiveStreamManager::getInstance()->close(stream);
}

// The devices

void LiveAudiencePublishStream::followDevices()
{
    const auto camera = LocalCamera::getInstance();
    const auto microphone = LocalMicrophone::getInstance();
    // Not when they are about to change: then there may turn out to be no other
    camera->addEventListener(LocalCameraEvent::CHANGE, {this, &LiveAudiencePublishStream::publishAnew});
    microphone->addEventListener(LocalMicrophoneEvent::CHANGE, {this, &LiveAudiencePublishStream::publishAnew});

    using namespace AudienceLocalDeviceInfo;
    // The detail is a function and not a value, so the center server is told the state at the time
    // of the event.
    const auto announce = [this](EventSource& device, const QString& event, const QString& notice, Value (*detail)()) {
        device.addEventListener(event, {this, [=] { tellCenter(notice, {detail()}); }});
    };
    announce(*camera, LocalCameraEvent::CHANGE, u"noticeChangeCamera"_s, cameraNameObject);
    // Mode and quality are only announced; unlike a change of device they don't restart the stream
    // here.
    announce(*camera, LocalCameraEvent::UPDATE_MODE, u"noticeUpdateCameraMode"_s, cameraModeObject);
    announce(*camera, LocalCameraEvent::UPDATE_QUALITY, u"noticeUpdateCameraQuality"_s, cameraQualityObject);
    announce(*microphone, LocalMicrophoneEvent::CHANGE, u"noticeChangeMic"_s, micNameObject);
}

/// A stream keeps the devices with which it began.
void LiveAudiencePublishStream::publishAnew()
{
    // If no active device is left, the stream is closed and startPublishing opens no other.
    stopPublishing();
    startPublishing();
}

}  // namespace aulivo
