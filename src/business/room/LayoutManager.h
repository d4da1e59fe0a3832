#pragma once

#include "business/room/LayoutPropertyChangeEvent.h"
#include "data/ComponentModel.h"
#include "data/ObservableRecord.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The layout that the hosts have chosen for the audience. No view follows it yet.
class LayoutManager final
    : public Singleton<LayoutManager, ObservableRecord<LayoutPropertyChangeEvent, ComponentModel>> {
public:
    static constexpr std::uint32_t DEFAULT_LAYOUT = 0;  ///< they have chosen none

    using Singleton::Singleton;

    Property<std::uint32_t> currentLayout{*this, "currentLayout", LayoutPropertyChangeEvent::DID_CHANGE_LAYOUT};

    void destroy() override
    {
        const auto self = share(this);
        currentLayout.set(DEFAULT_LAYOUT);
        forget();
        ComponentModel::destroy();
    }
};

}  // namespace aulivo
