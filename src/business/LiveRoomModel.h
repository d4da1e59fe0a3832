#pragma once

#include "data/ComponentModel.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// Base of the models behind a live room that exist once. They end with the seminar; the next one gets new ones.
///
///     class Orders final : public LiveRoomModel<Orders> {
///     public:
///         using LiveRoomModel::LiveRoomModel;
template <class Self, std::derived_from<ComponentModel> Base = ComponentModel>
class LiveRoomModel : public Singleton<Self, Base> {
public:
    using Singleton<Self, Base>::Singleton;

    /// Hears neither servers nor room any more. Overrides let go of all else that they hold, and call this last.
    void destroy() override
    {
        const auto self = share(this);
        LiveRemoteEventDispatcher::getInstance()->removeEventListenersOf(this);
        LiveRoomDataManager::getInstance()->removeEventListenersOf(this);
        this->forget();
        Base::destroy();
    }
};

}  // namespace aulivo
