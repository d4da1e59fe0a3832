/*
 * Reads one user's state from a keyed record into typed fields; anything but a record gives a null
 * pointer, and an absent text becomes an empty string.
 */
#include "data/RemoteUserStatusData.h"

namespace aulivo {

std::shared_ptr<RemoteUserStatusData> RemoteUserStatusData::create(const Value& data)
{
    if (!data.isRecord())
        return nullptr;
    const auto text = [&](const char* key) { return data[key].isNothing() ? QString() : data[key].toText(); };

    auto status = make<RemoteUserStatusData>();
    status->uid = text("uid");
    status->pid = text("pid");
    status->isAudience = data["isAudience"].truth();
    // Several keys differ from the fields they fill: "away", "mute" and "isShare" set isAVOffMode,
    // isAudioOffMode and isSharing.
    status->isAVOffMode = data["away"].truth();
    status->isAudioOffMode = data["mute"].truth();
    status->isVideoOffMode = data["videoOffMode"].truth();
    status->isPublishing = data["publishing"].truth();
    status->isSharing = data["isShare"].truth();
    status->isFMLE = data["isFmle"].truth();
    status->multiBitrateLength = data["fmleLength"].toInt32();
    status->isH264 = data["isH264"].truth();
    status->sid = text("sid");
    // Only a truthy value adds an element, made from the settings as a whole.
    if (const Value settings = data["transcodeSettings"]; settings.truth())
        status->transcodeSettings.emplace_back(settings);
    return status;
}

}  // namespace aulivo
