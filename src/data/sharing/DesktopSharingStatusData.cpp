/*
 * Builds the sharing status from a server record. The activation flag is read first and decides
 * whether the other fields are read at all.
 */
#include "data/sharing/DesktopSharingStatusData.h"

#include "data/settings/Setting.h"

namespace aulivo {

std::shared_ptr<DesktopSharingStatusData> DesktopSharingStatusData::create(const Value& data)
{
    if (!data.truth())
        return nullptr;
    auto status = make<DesktopSharingStatusData>();
    status->activation = data["activation"].truth();
    // The sizes and rates stay NaN here, while an active sharing that lacks a bitrate gets 0 from
    // toNumber.
    if (!status->activation)
        return status;
    status->key = settings::toText(data["sharingKey"]);
    status->name = settings::toText(data["name"]);
    status->useAsMultiCamera = data["useAsMultiCamera"].truth();
    status->captureWidth = settings::toNumber(data["captureWidth"]);
    status->captureHeight = settings::toNumber(data["captureHeight"]);
    status->bitrate = settings::toNumber(data["bitrate"]);
    status->framerate = settings::toNumber(data["framerate"]);
    return status;
}

}  // namespace aulivo
