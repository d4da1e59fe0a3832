#include "data/recording/OndemandVideoData.h"

#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/recording/RecordEventConst.h"
#include "data/wire.h"

namespace aulivo {

OndemandVideoData::OndemandVideoData(const Value& args) : OndemandStreamEventData(args), uid(wire::text(args[2]))
{
    if (eventType == RecordEventConst::ADD_USER)
        streamName = streamNameOf(wire::text(args[3]), OndemandRecDataConfiguration::presenterStreamDatas());
    else if (eventType == RecordEventConst::ADD_AUDIENCE)
        streamName = streamNameOf(wire::text(args[3]), OndemandRecDataConfiguration::audienceStreamDatas());
    if (!args[4].isNothing())
        offset = args[4].toNumber();
}

QString OndemandVideoData::streamNameOf(const QString& id, const std::vector<OndemandStreamData>& files)
{
    const auto index = OndemandStreamData::indexOf(id);
    return index < files.size() ? OndemandStreamData::getStreamName(files[index].streamName) : QString();
}

}  // namespace aulivo
