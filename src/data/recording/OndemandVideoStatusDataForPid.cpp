/*
 * Resolves one recorded stream id to a playable name for each speed, once, at construction.
 * SpeedPlaybackModel must therefore have its data before such events are read.
 */
#include "data/recording/OndemandVideoStatusDataForPid.h"

#include "data/recording/SpeedPlaybackModel.h"
#include "data/wire.h"

namespace aulivo {

OndemandVideoStatusDataForPid::OndemandVideoStatusDataForPid(const Value& args)
    : OndemandEventData(args), _isOff(args[3].truth())
{
    makeVideoStatusDataForPids(wire::text(args[2]));
}

void OndemandVideoStatusDataForPid::makeVideoStatusDataForPids(const QString& streamId)
{
    const QString kind = streamId.section(u'_', 0, 0);
    if (kind != u"presenter" && kind != u"audience")
        return;
    // The same id works for all speeds because their lists agree in order: "audience_1" means the
    // second audience file of each.
    for (const SpeedPlaybackData& speed : SpeedPlaybackModel::getInstance()->getAllSpeedPlaybackDatas()) {
        const auto& files = kind == u"presenter" ? speed.presenterStreamDatas : speed.audienceStreamDatas;
        const QString file = OndemandStreamData::fileOf(streamId, files);
        // A speed without the file gets no item, which makes getPid empty and getFlg false there.
        if (!file.isEmpty())
            _files.push_back({speed.speed, OndemandStreamData::getStreamName(file)});
    }
}

QString OndemandVideoStatusDataForPid::getPid(double playScale) const
{
    const auto found = std::ranges::find(_files, playScale, &File::speed);
    return found == _files.end() ? QString() : found->pid;
}

}  // namespace aulivo
