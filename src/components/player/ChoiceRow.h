#pragma once

#include "skins/SkinClassSet.h"
#include "ui/HidableContainer.h"

namespace aulivo {

class CheckBox;

/// A small row of buttons of which one is chosen. It lies beside the button that opens it; who shows it hides it, too.
class ChoiceRow : public HidableContainer {
public:
    ChoiceRow() : HidableContainer(true) {}

    void wrapWithin(double width);  ///< in several rows, if need be

    void layout() override;

protected:
    void initialize() override;

    void clearChoices();
    std::shared_ptr<CheckBox> addChoice(int key, const SkinClassSet& skin);
    void selectButton(int key);
    [[nodiscard]] int selectedKey() const { return _selected; }
    virtual void didChoose(int key) = 0;  ///< the user, another one than before

private:
    void tapped(int key);

    std::vector<std::pair<int, std::shared_ptr<CheckBox>>> _buttons;
    int _selected = 0;
    double _maxWidth = 0;
};

}  // namespace aulivo
