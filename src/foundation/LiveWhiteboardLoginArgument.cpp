/*
 * Builds the record with which the whiteboard server is joined, from the live settings, the given
 * name and a mode.
 */
#include "foundation/LiveWhiteboardLoginArgument.h"

#include "data/ConnectionType.h"
#include "data/LiveDefine.h"
#include "foundation/MyUserData.h"

namespace aulivo {

Value LiveWhiteboardLoginArgument::createWith(const QString& userName, const QString& applicationMode)
{
    const auto define = LiveDefine::getInstance();
    // Used only when no mode is given; whoever isn't in the audience gets the presenter's mode.
    const QString& usualMode = MyUserData::getInstance()->asAudience() ? ConnectionType::MODE_AUDIENCE_ON_WB
                                                                       : ConnectionType::MODE_PRESENTER_ON_WB;
    return Value::record({
        {u"appMode"_qs, applicationMode.isEmpty() ? usualMode : applicationMode},
        {u"seminarId"_qs, define->seminarId()},
        {u"publicKey"_qs, define->publicKey()},
        {u"userName"_qs, userName},
    });
}

}  // namespace aulivo
