#pragma once

#include "data/recording/OndemandEventData.h"

namespace aulivo {

/// The recorded whiteboard shows another page.
class OndemandChangePageData final : public OndemandEventData {
public:
    explicit OndemandChangePageData(const Value& args) : OndemandEventData(args), pageIndex(args[2].toInt32()) {}

    const int pageIndex;
};

}  // namespace aulivo
