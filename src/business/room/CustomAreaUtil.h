#pragma once

#include <vector>

#include "business/room/CustomAreaType.h"
#include "data/settings/LiveDefine.h"
#include "data/settings/OndemandDefine.h"

namespace aulivo {

/// The side areas that the present settings of a kind of session ask for. What they get wrong becomes the chat.
template <std::derived_from<SeminarDefine> Define>
struct CustomAreaUtil {
    [[nodiscard]] static std::vector<std::uint32_t> areaList()  ///< in the order of their pages
    {
        std::vector<std::uint32_t> areas;
        if (const auto define = Define::getInstance()) {
            for (const Value& type : define->customAreaList().items())
                areas.push_back(type.toUInt32());
        }
        const bool isSound = !areas.empty() && std::ranges::all_of(areas, CustomAreaType::isExistsType);
        return isSound ? areas : std::vector{CustomAreaType::CHAT};
    }

    [[nodiscard]] static std::uint32_t initActiveType()  ///< the one to be seen first
    {
        const auto define = Define::getInstance();
        const std::uint32_t type = define ? Value(define->customAreaAcitveType()).toUInt32() : 0;
        return CustomAreaType::isExistsType(type) ? type : CustomAreaType::CHAT;
    }
};

using LiveCustomAreaUtil = CustomAreaUtil<LiveDefine>;
using OndemandCustomAreaUtil = CustomAreaUtil<OndemandDefine>;

}  // namespace aulivo
