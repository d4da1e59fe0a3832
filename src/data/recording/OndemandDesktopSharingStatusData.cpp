#include "data/recording/OndemandDesktopSharingStatusData.h"

#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/settings/OndemandDefine.h"
#include "data/wire.h"

namespace aulivo {

OndemandDesktopSharingStatusData::OndemandDesktopSharingStatusData(const Value& args)
    : OndemandStreamEventData(args), useAsMultiCamera(args[10].looselyEquals(1)), activation(args[11].truth())
{
    const auto& files = OndemandRecDataConfiguration::sharingStreamDatas();
    const auto index = OndemandStreamData::indexOf(wire::text(args[3]));
    // Unlike all other recorded streams, a shared desktop is asked for without the name of its container
    if (!args[3].isNothing() && index < files.size())
        streamName = OndemandDefine::QBOX_DIR + files[index].streamName;
    if (!args[12].isNothing())
        offset = args[12].toNumber();
}

}  // namespace aulivo
