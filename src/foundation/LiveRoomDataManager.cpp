#include "foundation/LiveRoomDataManager.h"

#include "runtime/object/Singletons.h"
#include "runtime/time/Clock.h"

namespace aulivo {

std::shared_ptr<LiveRoomDataManager> LiveRoomDataManager::getInstance()
{
    return Singletons::get<LiveRoomDataManager>([] { return make<LiveRoomDataManager>(Key()); });
}

void LiveRoomDataManager::initialize()
{
    resetProperties();
    if (!std::exchange(_isNew, false))  // a new room hasn't heard of any time yet
        standardTime.setSilently(Date{clock::epochMs()});
}

}  // namespace aulivo
