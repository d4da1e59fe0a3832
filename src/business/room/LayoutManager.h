#pragma once

#include "business/LiveRoomModel.h"
#include "business/room/LayoutPropertyChangeEvent.h"
#include "data/ObservableRecord.h"

namespace aulivo {

/// The layout that the hosts have chosen for the audience. No view follows it yet.
class LayoutManager final
    : public LiveRoomModel<LayoutManager, ObservableRecord<LayoutPropertyChangeEvent, ComponentModel>> {
public:
    static constexpr std::uint32_t DEFAULT_LAYOUT = 0;  ///< they have chosen none

    using LiveRoomModel::LiveRoomModel;

    Property<std::uint32_t> currentLayout{*this, "currentLayout", LayoutPropertyChangeEvent::DID_CHANGE_LAYOUT};

    void destroy() override
    {
        currentLayout.set(DEFAULT_LAYOUT);
        LiveRoomModel::destroy();
    }
};

}  // namespace aulivo
