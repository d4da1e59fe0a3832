#pragma once

#include <vector>

#include "data/whiteboard/PageData.h"

namespace aulivo {

/// All pages of the whiteboard.
class AllPageData final : public Object {
public:
    static std::shared_ptr<AllPageData> create(const Value& data);  ///< none when the pages' lists aren't complete

    std::uint32_t currentPageIndex = 0;
    std::vector<std::shared_ptr<PageData>> pages;

    [[nodiscard]] std::shared_ptr<PageData> getPage(std::uint32_t index) const  ///< none outside the list
    {
        return index < pages.size() ? pages[index] : nullptr;
    }
    /// Where somebody is now who was on page `index`: the current page if there is no such page any more.
    [[nodiscard]] std::uint32_t whereaboutsOf(std::uint32_t index) const
    {
        return index < pages.size() ? index : currentPageIndex;
    }
    [[nodiscard]] std::shared_ptr<PageData> currentPage() const { return getPage(currentPageIndex); }
};

}  // namespace aulivo
