/*
 * Reads a recorded desktop sharing event and resolves its stream id to a file of the present
 * recording.
 */
#include "data/recording/OndemandDesktopSharingStatusData.h"

#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/settings/OndemandDefine.h"

namespace aulivo {

OndemandDesktopSharingStatusData::OndemandDesktopSharingStatusData(const Value& args)
    : OndemandStreamEventData(args), useAsMultiCamera(args[10].looselyEquals(1)), activation(args[11].truth())
{
    // The number in the id is a place in the sharing list, so the configuration must be filled
    // before events are read.
    if (!args[3].isNothing())
        fileName = OndemandStreamData::fileOf(args[3].toText(), OndemandRecDataConfiguration::sharingStreamDatas());
    if (!args[12].isNothing())
        offset = args[12].toNumber();
}

QString OndemandDesktopSharingStatusData::streamName() const
{
    return fileName.isEmpty() ? QString() : OndemandDefine::QBOX_DIR + fileName;
}

}  // namespace aulivo
