#include "foundation/LiveRoomDataManager.h"

#include "runtime/time/Clock.h"

namespace aulivo {

void LiveRoomDataManager::initialize()
{
    resetProperties();
    if (!std::exchange(_isNew, false))  // a new room hasn't heard of any time yet
        standardTime.setSilently(Date{clock::epochMs()});
}

}  // namespace aulivo
