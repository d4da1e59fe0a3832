#pragma once

#include "app/SeminarNotificationNames.h"
#include "core/NotificationCenter.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "foundation/join/DisconnectLiveEvent.h"
#include "ui/QZScreen.h"

namespace aulivo {

/// Tells the root that this screen is through with the seminar or recording: it shows what comes afterwards.
inline void exitFromLiveRoom(const std::shared_ptr<QZScreen>& screen,
                             const InternedName& how = SeminarNotificationNames::nExitFromLiveRoom)
{
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(how, screen);
}

/// Likewise, once all servers have been left.
inline void leaveSeminar(const std::shared_ptr<QZScreen>& screen)
{
    const auto action = make<DisconnectLiveAction>();
    action->addEventListener(DisconnectLiveEvent::DID_COMPLETE_DISCONNECT_SEMINAR,
                             [screen] { exitFromLiveRoom(screen); });
    action->run();
}

}  // namespace aulivo
