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
    void initialize() override;

    /// Puts the button's own pointer handlers on or off, with `listen`, whenever its input is. Derived buttons add
    /// theirs.
    virtual void listenToPointer(bool on);
    /// A handler that runs ahead of all that the owner adds, and can keep the event from them.
    void listen(bool on, const QString& type, const EventHandler& handler);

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
