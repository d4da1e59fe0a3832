#pragma once

#include "runtime/kit/SkinnableComponent.h"
#include "skins/SkinBase.h"

/// Finding on a stage what a user would touch.
namespace aulivo::testing {

/// The first visible node of this class below the given one that matches, or none.
template <class T>
std::shared_ptr<T> findVisible(const Node& parent, const std::function<bool(const T&)>& matches = {})
{
    for (int i = 0; i < parent.childCount(); ++i) {
        const auto child = parent.childAt(i);
        if (!child->isVisible())
            continue;
        const auto found = std::dynamic_pointer_cast<T>(child);
        if (found && (!matches || matches(*found)))
            return found;
        if (const auto below = findVisible<T>(*child, matches))
            return below;
    }
    return nullptr;
}

/// A control by what it wears.
inline std::shared_ptr<SkinnableComponent> findSkin(const Node& parent, const SkinClassSet& skin)
{
    return findVisible<SkinnableComponent>(parent, [&](const SkinnableComponent& control) {
        const auto worn = std::dynamic_pointer_cast<SkinBase>(control.skin());
        return worn && worn->skinClass == skin;
    });
}

}  // namespace aulivo::testing
