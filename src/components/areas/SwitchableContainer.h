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

    /// Where the buttons of the room lie over it: a strip at the top and one at the right. Texts keep clear of them.
    void setCoveredStrips(double top, double right)
    {
        if (top == coveredTop && right == coveredRight)
            return;
        coveredTop = top;
        coveredRight = right;
        layout();
    }

protected:
    double coveredTop = 0;
    double coveredRight = 0;

private:
    bool _useSwitchableArea;
    double _buttonDisabledWidth;
};

}  // namespace aulivo
