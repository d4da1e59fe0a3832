/*
 * Builds the login for the whiteboard server from the seminar's settings and the given name, and
 * takes the mode from the user's present role unless the caller names one.
 */
#include "foundation/join/LiveWhiteboardLoginArgument.h"

#include "data/ConnectionType.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"

namespace aulivo {

Value LiveWhiteboardLoginArgument::createWith(const QString& userName, const QString& applicationMode)
{
    const auto define = LiveDefine::getInstance();
    // Whoever doesn't count as audience gets the presenter's mode.
    const QString& usualMode = MyUserData::getInstance()->asAudience() ? ConnectionType::MODE_AUDIENCE_ON_WB
                                                                       : ConnectionType::MODE_PRESENTER_ON_WB;
    return Value::record({
        {u"appMode"_s, applicationMode.isEmpty() ? usualMode : applicationMode},
        {u"seminarId"_s, define->seminarId()},
        {u"publicKey"_s, define->publicKey()},
        {u"userName"_s, userName},
    });
}

}  // namespace aulivo
