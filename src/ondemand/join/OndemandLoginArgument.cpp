/*
 * Fills the login record from the present OndemandDefine at each call, so it shows what the define
 * holds at that moment; only uid comes from the caller.
 */
#include "ondemand/join/OndemandLoginArgument.h"

#include "data/settings/OndemandDefine.h"

namespace aulivo {

Value OndemandLoginArgument::createWith(const QString& viewerName)
{
    const auto define = OndemandDefine::getInstance();
    return Value::record({
        {u"maxLimitPlayerLength"_s, define->playerCapacity()},
        {u"meetingKey"_s, define->ondemandId()},
        {u"roomKey"_s, define->roomKey()},
        {u"tag"_s, define->tag()},
        {u"playerVersion"_s, define->playerVersion},
        {u"uid"_s, viewerName},
    });
}

}  // namespace aulivo
