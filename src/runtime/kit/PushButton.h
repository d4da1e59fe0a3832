#pragma once

#include "runtime/kit/SkinnableComponent.h"

namespace aulivo {

/// A button that shows nothing but its skin. Dispatches "click", "mouseDown" and "mouseUp"; all of its box takes the
/// pointer.
class PushButton : public SkinnableComponent {
public:
    void setSkin(const std::shared_ptr<Skin>& skin) override;
    void setEnabled(bool enabled) override;

protected:
    /// Adds the button's own pointer handlers. As they are there before its owner can add any, they run first, and can
    /// keep an event from the owner.
    void initialize() override;

    [[nodiscard]] bool isPressed() const { return _isPressed; }
    [[nodiscard]] QString state() const override;
    void arrange() override;
    void leftStage() override;

private:
    void press() { setPressed(true); }
    void release() { setPressed(false); }
    void setPressed(bool pressed);

    bool _isPressed = false;
    QSizeF _touchSize{0, 0};
};

}  // namespace aulivo
