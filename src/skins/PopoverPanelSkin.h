/*
 * Declares a skin that owns a share of its popover's content and redraws its frame whenever new
 * content is set.
 */
#pragma once

#include "ui/IQZPopoverSkin.h"

namespace aulivo {

/// The dark frame around a popover.
class PopoverPanelSkin final : public IQZPopoverSkin {
public:
    [[nodiscard]] static double BORDER_SIZE();

    [[nodiscard]] std::shared_ptr<QZContainer> content() const override { return _content; }
    void setContent(const std::shared_ptr<QZContainer>& content) override;

protected:
    void draw() override;

private:
    // Null until content is set, and again after setContent(nullptr).
    std::shared_ptr<QZContainer> _content;
};

}  // namespace aulivo
