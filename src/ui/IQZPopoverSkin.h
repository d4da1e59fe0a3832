#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

/// The frame around a popover.
class IQZPopoverSkin : public Component {
public:
    [[nodiscard]] virtual std::shared_ptr<QZContainer> content() const = 0;
    virtual void setContent(const std::shared_ptr<QZContainer>& content) = 0;  ///< none lets the view go
};

}  // namespace aulivo
