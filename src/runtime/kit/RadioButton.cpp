/*
 * Clears the rest of a group when one of its radio buttons is selected. Buttons enter a shared
 * list on initialization, and a selection walks that list; those without a group name share the
 * empty one.
 */
#include "runtime/kit/RadioButton.h"

#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

/// All radio buttons there are: those of one group need not lie in one container.
class RadioButtons {
public:
    static std::shared_ptr<RadioButtons> instance()
    {
        return Singletons::get<RadioButtons>([] { return std::make_shared<RadioButtons>(); });
    }

    void add(const std::shared_ptr<RadioButton>& button)
    {
        // Entries are weak, so buttons that are gone get swept out here, when the next one joins.
        std::erase_if(_buttons, [](const auto& known) { return known.expired(); });
        _buttons.push_back(button);
    }

    void clearOthers(const RadioButton* selected)
    {
        // Walks a copy, so that a button added during setSelected cannot invalidate the loop.
        for (const auto& known : std::vector(_buttons)) {
            const auto button = known.lock();
            if (button && button.get() != selected && button->groupName() == selected->groupName())
                button->setSelected(false);
        }
    }

private:
    std::vector<std::weak_ptr<RadioButton>> _buttons;
};

}  // namespace

void RadioButton::initialize()
{
    CheckBox::initialize();
    RadioButtons::instance()->add(share(this));
}

void RadioButton::setSelected(bool selected)
{
    CheckBox::setSelected(selected);
    // Deselecting stops here, which keeps clearOthers from starting again for each button it
    // clears.
    if (selected)
        RadioButtons::instance()->clearOthers(this);
}

void RadioButton::tapped()
{
    if (!isSelected())
        CheckBox::tapped();
}

}  // namespace aulivo
