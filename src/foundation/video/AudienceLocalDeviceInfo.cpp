/*
 * Reads the camera, the microphone and the seminar's settings afresh on each call and packs them
 * into a stream query or into records. Since nothing is kept, a changed device shows in the next
 * call. The settings must be loaded before the query, the camera mode or the camera quality is
 * asked for, because LiveDefine is used there without a check.
 */
#include "foundation/video/AudienceLocalDeviceInfo.h"

#include "data/settings/LiveDefine.h"
#include "foundation/video/publishQuery.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "net/video/StreamingConsts.h"

namespace aulivo {

bool AudienceLocalDeviceInfo::isActiveCamera()
{
    return LocalCamera::getInstance()->camera() != nullptr;
}

bool AudienceLocalDeviceInfo::isActiveMic()
{
    return LocalMicrophone::getInstance()->microphone() != nullptr;
}

QString AudienceLocalDeviceInfo::streamNameQuery()
{
    const auto define = LiveDefine::getInstance();
    // Bandwidth and frame rate are those set for speakers, not what the camera reports.
    return publishQuery(StreamingConsts::PUBLISHING_VIDEO_CODEC_H263, define->speakerBandwidth(), define->defaultFPS());
}

Value AudienceLocalDeviceInfo::cameraNameObject()
{
    return Value::record({{u"cameraName"_s, LocalCamera::getInstance()->name()}});
}

Value AudienceLocalDeviceInfo::cameraModeObject()
{
    const auto camera = LocalCamera::getInstance();
    return Value::record({{u"captureSize"_s, camera->captureSize()},
                          {u"fps"_s, LiveDefine::getInstance()->defaultFPS()},
                          {u"aspectRatio"_s, camera->aspect}});
}

Value AudienceLocalDeviceInfo::cameraQualityObject()
{
    const auto camera = LocalCamera::getInstance()->camera();
    // The bitrate comes from the settings but the quality from the device, with 0 when no camera
    // is chosen.
    return Value::record({{u"bitrate"_s, LiveDefine::getInstance()->speakerBandwidth()},
                          {u"quality"_s, camera ? camera->quality() : 0}});
}

Value AudienceLocalDeviceInfo::micNameObject()
{
    return Value::record({{u"micName"_s, LocalMicrophone::getInstance()->name()}});
}

}  // namespace aulivo
