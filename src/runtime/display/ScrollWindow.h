#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

/// What a scrolling node is for those who want to have another part of its content seen.
class ScrollWindow {
public:
    virtual ~ScrollWindow() = default;

    [[nodiscard]] virtual const std::shared_ptr<Node>& content() const = 0;  ///< none: there is nothing to scroll
    virtual void scrollBy(double way) = 0;  ///< down the content, at once, as far as there is any
};

}  // namespace aulivo
