#include "foundation/video/LiveAudiencePublishStream.h"

#include "core/DebugTrace.h"
#include "data/settings/LiveDefine.h"
#include "foundation/join/DisconnectLiveStreamingServerAction.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/AudienceLocalDeviceInfo.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "net/ConnectServerAction.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/PublishStream.h"

namespace aulivo {

using Servers = LiveServerConnectionManager;

void LiveAudiencePublishStream::initialize()
{
    followDevices();
    _retry->addEventListener(Timer::timer, {this, &LiveAudiencePublishStream::connect});
    _monitor->addEventListener(Timer::timer, {this, [] {
                                                  if (Servers::streaming()->isConnected())
                                                      Servers::streaming()->calling(u"monitorAlive"_s);
                                              }});
    _monitor->start();
}

void LiveAudiencePublishStream::destroy()
{
    _monitor->stop();
    LocalCamera::getInstance()->removeEventListenersOf(this);
    LocalMicrophone::getInstance()->removeEventListenersOf(this);
    setOnAir(false);
}

// The server

void LiveAudiencePublishStream::setOnAir(bool isOnAir)
{
    if (std::exchange(_isOnAir, isOnAir) == isOnAir)
        return;
    _isSilent = false;
    if (isOnAir)
        connect();
    else
        disconnect();
}

void LiveAudiencePublishStream::setSilent(bool isSilent)
{
    _isSilent = isSilent && _isOnAir;
    if (_isSilent)
        stopPublishing();
    else
        startPublishing();
}

void LiveAudiencePublishStream::connect()
{
    if (_connector || Servers::streaming()->isConnected())
        return;
    _connector = make<ConnectServerAction>();
    _connector->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &LiveAudiencePublishStream::didConnect});
    _connector->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR, {this, &LiveAudiencePublishStream::didFail});
    // It runs where the center server does.
    _connector->connect(ConnectionType::STREAMING, Servers::center()->connectionProxy()->uri(),
                        {ConnectionType::MODE_STREAMING, MyUserData::getInstance()->pid});
}

void LiveAudiencePublishStream::didConnect()
{
    dropConnector();
    startPublishing();
}

/// The seminar takes the user for a speaker all the same.
void LiveAudiencePublishStream::didFail()
{
    dropConnector();
    _retry->restart();
}

void LiveAudiencePublishStream::disconnect()
{
    _retry->stop();
    dropConnector();
    stopPublishing();
    make<DisconnectLiveStreamingServerAction>()->run();
}

void LiveAudiencePublishStream::dropConnector()
{
    if (const auto connector = std::exchange(_connector, nullptr))
        connector->destroy();
}

// The stream

void LiveAudiencePublishStream::startPublishing()
{
    const bool hasDevice = AudienceLocalDeviceInfo::isActiveCamera() || AudienceLocalDeviceInfo::isActiveMic();
    if (_stream || _isSilent || !hasDevice || !Servers::streaming()->isConnected())
        return;
    _stream = LiveStreamManager::getInstance()->createUpStream();
    _stream->addEventListener(
        StatusEvent::netStatus,
        {this, [](StatusEvent& event) { DebugTrace::sendLog(u"[LiveAudiencePublishStream] "_s + event.code()); }});
    const auto microphone = LocalMicrophone::getInstance();
    microphone->setRate(Value(LiveDefine::getInstance()->speakerAudioSamplingrate()).toInt32());
    _stream->attachCamera(LocalCamera::getInstance()->camera());
    _stream->attachMicrophone(microphone->microphone());
    _stream->publish(MyUserData::getInstance()->pid + u'?' + AudienceLocalDeviceInfo::streamNameQuery());
}

void LiveAudiencePublishStream::stopPublishing()
{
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
    const auto announce = [this](EventSource& device, const QString& event, const QString& notice, Value (*detail)()) {
        device.addEventListener(event, {this, [=] { tellCenter(notice, {detail()}); }});
    };
    announce(*camera, LocalCameraEvent::CHANGE, u"noticeChangeCamera"_s, cameraNameObject);
    announce(*camera, LocalCameraEvent::UPDATE_MODE, u"noticeUpdateCameraMode"_s, cameraModeObject);
    announce(*camera, LocalCameraEvent::UPDATE_QUALITY, u"noticeUpdateCameraQuality"_s, cameraQualityObject);
    announce(*microphone, LocalMicrophoneEvent::CHANGE, u"noticeChangeMic"_s, micNameObject);
}

/// A stream keeps the devices with which it began.
void LiveAudiencePublishStream::publishAnew()
{
    stopPublishing();
    startPublishing();
}

}  // namespace aulivo
