/*
 * Translates the server's description of a participant into typed fields, under the server's own
 * key names, such as away for isAVOffMode.
 */
#include "data/users/RemoteUserStatusData.h"

#include "data/wire.h"

namespace aulivo {

std::shared_ptr<RemoteUserStatusData> RemoteUserStatusData::create(const Value& data)
{
    // A plain text or number gives no status either, not just a missing value.
    if (!data.isRecord() && !data.isList())
        return nullptr;

    auto status = make<RemoteUserStatusData>();
    status->uid = wire::text(data["uid"]);
    status->pid = wire::text(data["pid"]);
    status->isAudience = data["isAudience"].truth();
    status->isAVOffMode = data["away"].truth();
    status->isAudioOffMode = data["mute"].truth();
    status->isVideoOffMode = data["videoOffMode"].truth();
    status->isPublishing = data["publishing"].truth();
    status->isSharing = data["isShare"].truth();
    status->isFMLE = data["isFmle"].truth();
    status->multiBitrateLength = wire::count(data["fmleLength"], limits::encoderStreams);
    status->isH264 = data["isH264"].truth();
    status->sid = wire::text(data["sid"]);
    // One settings record is sent at most, so the vector ends up with one entry or none.
    if (const Value settings = data["transcodeSettings"]; settings.truth())
        status->transcodeSettings.emplace_back(settings);
    return status;
}

}  // namespace aulivo
