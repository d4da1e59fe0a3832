#pragma once

#include "data/ComponentModel.h"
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

    /// Overrides let go of what they hold, and call this last.
    void destroy() override
    {
        const auto self = share(this);
        this->forget();
        Base::destroy();
    }
};

}  // namespace aulivo
