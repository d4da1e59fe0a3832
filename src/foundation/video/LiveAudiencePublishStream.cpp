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
    MyUserData::getInstance()->addEventListener(
        {UserDataPropertyChangeEvent::DID_CHANGE_ROLE, MyUserDataPropertyChangeEvent::DID_CHANGE_AUDIENCE_RANDOM_PLAY},
        {this, &LiveAudiencePublishStream::followNeed});

    const auto camera = LocalCamera::getInstance();
    const auto microphone = LocalMicrophone::getInstance();
    // Not when they are about to change: then there may turn out to be no other
    camera->addEventListener(LocalCameraEvent::CHANGE, {this, &LiveAudiencePublishStream::stopPublishing});
    microphone->addEventListener(LocalMicrophoneEvent::CHANGE, {this, &LiveAudiencePublishStream::stopPublishing});
    using namespace AudienceLocalDeviceInfo;
    followDevice(*camera, LocalCameraEvent::CHANGE, u"noticeChangeCamera"_s, cameraNameObject);
    followDevice(*camera, LocalCameraEvent::UPDATE_MODE, u"noticeUpdateCameraMode"_s, cameraModeObject);
    followDevice(*camera, LocalCameraEvent::UPDATE_QUALITY, u"noticeUpdateCameraQuality"_s, cameraQualityObject);
    followDevice(*microphone, LocalMicrophoneEvent::CHANGE, u"noticeChangeMic"_s, micNameObject);

    _monitor->addEventListener(Timer::timer, {this, [] {
                                                  if (Servers::streaming()->isConnected())
                                                      Servers::streaming()->calling(u"monitorAlive"_s);
                                              }});
    _monitor->start();
}

void LiveAudiencePublishStream::destroy()
{
    const auto self = share(this);
    forget();
    _monitor->stop();
    MyUserData::getInstance()->removeEventListenersOf(this);
    LocalCamera::getInstance()->removeEventListenersOf(this);
    LocalMicrophone::getInstance()->removeEventListenersOf(this);
    disconnect();
}

// The server

bool LiveAudiencePublishStream::isNeeded()
{
    const auto me = MyUserData::getInstance();
    return me->isSpeaker() || me->audienceRandomPlay();
}

void LiveAudiencePublishStream::followNeed()
{
    if (isNeeded())
        connect();
    else
        disconnect();
}

void LiveAudiencePublishStream::connect()
{
    if (_connector || Servers::streaming()->isConnected())
        return;
    _connector = make<ConnectServerAction>();
    _connector->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &LiveAudiencePublishStream::didConnect});
    _connector->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR,
                                 {this, &LiveAudiencePublishStream::dropConnector});
    // It runs where the center server does.
    _connector->connect(ConnectionType::STREAMING, Servers::center()->connectionProxy()->uri(),
                        {ConnectionType::MODE_STREAMING, MyUserData::getInstance()->pid});
}

void LiveAudiencePublishStream::didConnect()
{
    dropConnector();
    startPublishing();
}

void LiveAudiencePublishStream::disconnect()
{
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
    if (_stream || !hasDevice || !Servers::streaming()->isConnected())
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

/// What has changed is published, and the center server told of it.
void LiveAudiencePublishStream::followDevice(EventSource& device, const QString& event, const QString& notice,
                                             Value (*detail)())
{
    device.addEventListener(event, {this, [=, this] {
                                        startPublishing();
                                        Servers::center()->calling(notice, {detail()});
                                    }});
}

}  // namespace aulivo
