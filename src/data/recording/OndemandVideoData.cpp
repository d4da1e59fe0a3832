/*
 * Reads the start or stop of a presenter's or speaker's stream and finds its file in the present
 * configuration.
 */
#include "data/recording/OndemandVideoData.h"

#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/recording/RecordEventConst.h"
#include "data/wire.h"

namespace aulivo {

OndemandVideoData::OndemandVideoData(const Value& args) : OndemandStreamEventData(args), uid(wire::text(args[2]))
{
    // The code picks the list. For other codes fileName stays empty, and so does streamName().
    if (eventType == RecordEventConst::ADD_USER)
        fileName =
            OndemandStreamData::fileOf(wire::text(args[3]), OndemandRecDataConfiguration::presenterStreamDatas());
    else if (eventType == RecordEventConst::ADD_AUDIENCE)
        fileName = OndemandStreamData::fileOf(wire::text(args[3]), OndemandRecDataConfiguration::audienceStreamDatas());
    if (!args[4].isNothing())
        offset = args[4].toNumber();
}

}  // namespace aulivo
