/*
 * Builds a hidden row of check boxes that behave like radio buttons, each known by a key. Derived
 * classes fill it with `addChoice` and set the present choice with `selectButton`, which tells
 * nobody; a tap goes through `tapped` and reaches `didChoose` only if the key is another one.
 * `layout` places the buttons and gives the row the size they need.
 */
#include "components/player/ChoiceRow.h"

#include "runtime/input/PointerEvent.h"
#include "runtime/kit/CheckBox.h"
#include "skins/SkinBase.h"
#include "ui/parts.h"

namespace aulivo {

void ChoiceRow::initialize()
{
    HidableContainer::initialize();
    showTweenOption = Tween{.alpha = 1, .seconds = 0.3, .easing = easing::easeInOutCubic};
    hideTweenOption = Tween{.alpha = 0, .seconds = 0.3, .easing = easing::easeInOutCubic};
    containment = Containment::Uncontained;
    setBackground(0x000000, 0.65);  // the board below may be white
    setBackgroundCornerRadius(10);  // as round as its buttons
    setFilters({parts::shadow()});
    setAlpha(0);
    setVisible(false);
    // A tap inside the row ends here and doesn't reach the containers around it, which might take
    // it for one of their own.
    addEventListener(PointerEvent::click, {this, [](Event& event) { event.stopPropagation(); }});
}

void ChoiceRow::clearChoices()
{
    // The selected key stays, so buttons added afterwards show no choice until `selectButton` is
    // called.
    _buttons.clear();
    removeAllChildren();
}

std::shared_ptr<CheckBox> ChoiceRow::addChoice(int key, const SkinClassSet& skin)
{
    auto button = make<CheckBox>();
    button->containment = Containment::Uncontained;
    button->setSkin(make<SkinBase>(skin));
    button->addEventListener(CheckBox::change, {this, [this, key] { tapped(key); }});
    addChild(button);
    _buttons.emplace_back(key, button);
    return button;
}

void ChoiceRow::selectButton(int key)
{
    _selected = key;
    for (const auto& [other, button] : _buttons)
        button->setSelected(other == key);
}

void ChoiceRow::tapped(int key)
{
    // Compared before `selectButton` overwrites the old key.
    const bool isNews = key != _selected;
    selectButton(key);  // a tap on the chosen one has turned it off
    if (isNews)
        didChoose(key);
}

void ChoiceRow::wrapWithin(double width)
{
    _maxWidth = width;
    layout();
}

void ChoiceRow::layout()
{
    HidableContainer::layout();
    double x = 0;
    double y = 0;
    double widest = 0;
    double rowHeight = 0;
    for (const auto& entry : _buttons) {
        CheckBox& button = *entry.second;
        // With a limit of 100 and three buttons of 40, the third would reach 120 and starts a new
        // row; the widest row is then 80. The first button of a row stays even if it is too wide,
        // and a limit of 0 means a single row.
        if (x > 0 && _maxWidth > 0 && x + button.width() > _maxWidth) {
            x = 0;
            y += rowHeight;
        }
        button.setPosition(x, y);
        x += button.width();
        widest = std::max(widest, x);
        rowHeight = button.height();
    }
    // Set only when it differs, so that a layout caused by the new size comes to rest. Without
    // buttons the size is 0 x 0.
    if (width() != widest || height() != y + rowHeight)
        setSize(widest, y + rowHeight);
}

}  // namespace aulivo
