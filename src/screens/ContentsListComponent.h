#pragma once

#include "runtime/kit/List.h"
#include "screens/ContentsListCellRenderer.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

/// The rows of the history. They report taps with a ContentsListClickEvent.
class ContentsListComponent final : public List {
public:
    static constexpr int MAX_ROW_COUNT = 50;

    ContentsListComponent()
        : List(QZMobileUtil::optimizeSize(ContentsListCellRenderer::ROW_HEIGHT),
               [] { return make<ContentsListCellRenderer>(); })
    {
    }

protected:
    void initialize() override
    {
        List::initialize();
        setSelectable(false);
    }
};

}  // namespace aulivo
