#pragma once

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveRoomDataManager.h"

namespace aulivo {

/// Nothing may get from one seminar into the next: calls the model's `reset` whenever a join has reached its center
/// server, and at each login and logout.
template <std::derived_from<Object> Model>
void resetAtEachLogin(Model* model)
{
    NotificationCenter::getDefaultCenter()->addObserver({model, [model] { model->reset(); }},
                                                        SeminarSDKNotificationNames::nDidConnectToCenterServer);
    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_LOGINED,
                                                         {model, &Model::reset});
}

}  // namespace aulivo
