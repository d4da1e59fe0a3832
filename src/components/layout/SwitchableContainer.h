#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

/// Something that can share its place with others, of which one is shown at a time. The buttons to switch between them
/// lie at the bottom right.
class SwitchableContainer : public QZContainer {
public:
    explicit SwitchableContainer(bool useSwitchableArea = false, double buttonDisabledWidth = 0)
        : _useSwitchableArea(useSwitchableArea), _buttonDisabledWidth(buttonDisabledWidth)
    {
    }

    [[nodiscard]] bool useSwitchableArea() const { return _useSwitchableArea; }  ///< it lies below those buttons, too
    [[nodiscard]] double buttonDisabledWidth() const { return _buttonDisabledWidth; }  ///< to be left free for them

private:
    bool _useSwitchableArea;
    double _buttonDisabledWidth;
};

}  // namespace aulivo
