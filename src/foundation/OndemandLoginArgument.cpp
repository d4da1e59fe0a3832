/*
 * Collects the on-demand settings and the viewer's name into the login record; some keys differ
 * from their sources, as meetingKey holds the ondemandId.
 */
#include "foundation/OndemandLoginArgument.h"

#include "data/OndemandDefine.h"

namespace aulivo {

Value OndemandLoginArgument::createWith(const QString& viewerName)
{
    const auto define = OndemandDefine::getInstance();
    return Value::record({
        {u"maxLimitPlayerLength"_qs, define->playerCapacity()},
        {u"meetingKey"_qs, define->ondemandId()},
        {u"roomKey"_qs, define->roomKey()},
        {u"tag"_qs, define->tag()},
        {u"playerVersion"_qs, define->playerVersion},
        {u"uid"_qs, viewerName},
    });
}

}  // namespace aulivo
