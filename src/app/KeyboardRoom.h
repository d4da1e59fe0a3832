#pragma once

#include "ui/QZScreen.h"

namespace aulivo {

class FocusEvent;

/// Moves the layers up while the soft keyboard would hide the text that is being typed.
class KeyboardRoom final : public Object {
public:
    explicit KeyboardRoom(std::shared_ptr<QZScreen> layers) : _layers(std::move(layers)) {}

protected:
    void initialize() override;

private:
    void makeRoom(const FocusEvent& event);
    /// The room was made for a screen that has another shape now. A lower one isn't turned.
    void endTypingWhenTurned();
    void moveBack(bool atOnce);

    std::shared_ptr<QZScreen> _layers;
    QSizeF _stageSize;
};

}  // namespace aulivo
