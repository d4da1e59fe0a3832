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
    void
    endTypingWhenTurned();  ///< the room was made for a screen that has another shape now; a lower one isn't turned
    void moveBack(bool atOnce);

    std::shared_ptr<QZScreen> _layers;
    QSizeF _stageSize;
};

}  // namespace aulivo
