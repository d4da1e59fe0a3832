/*
 * Makes a pair of tab and content for each area type, shows one content at a time and lines the
 * tabs up at the lower right. initialize() gets the types from the derived class, builds the pairs
 * through addArea() and chooses the first to show; after that the tabs' change events lead to
 * switchCompoent(). The pairs in _areas keep the order of the types.
 */
#include "components/areas/SwitchableComponent.h"

#include "business/room/CustomAreaType.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

void SwitchableComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackground(0x000000);
    const auto types = areaList();
    for (const std::uint32_t type : types)
        addArea(type, types.size() == 1);
    // All contents go in before the first tab, so that the tabs lie on top even of a content that
    // fills the whole height.
    for (const Area& area : _areas)
        addChild(area.component);
    for (const Area& area : _areas)
        addChild(area.button);
    const auto first = std::ranges::find(types, initActiveType());
    // An index into the types fits _areas, too, as each type has added one pair. An initial type
    // that is not listed gives the first area.
    switchCompoent(_areas[first == types.end() ? 0 : first - types.begin()].button.get());
}

void SwitchableComponent::addArea(std::uint32_t type, bool isSingle)
{
    const bool isChat = type == CustomAreaType::CHAT;
    const auto button = make<CheckBox>();
    button->containment = Containment::Uncontained;
    button->setSkin(make<SkinBase>(isChat ? SkinConst::TabChatSkin() : SkinConst::TabOutlineSkin()));
    button->setVisible(!isSingle);
    // The listener holds a plain pointer: a shared one, kept by the button itself, would never let
    // the button go.
    button->addEventListener(CheckBox::change, {this, [this, tab = button.get()] { switchCompoent(tab); }});
    // Room for two tabs: with tabs 50 wide the chat is told 100. A single area hides its tab and
    // needs none.
    const auto component = isChat ? createChatComponent(isSingle ? 0 : 2 * button->width()) : createDescComponent();
    component->containment = Containment::Uncontained;
    _areas.push_back({button, component});
}

void SwitchableComponent::switchCompoent(const CheckBox* chosen)
{
    for (const Area& area : _areas) {
        // Also selects the chosen tab again, so a click on the tab that is already on cannot
        // switch it off.
        area.button->setSelected(area.button.get() == chosen);
        area.component->setVisible(area.button.get() == chosen);
    }
}

void SwitchableComponent::layout()
{
    QZContainer::layout();
    const bool isSingle = _areas.size() == 1;
    // The row has to end at the right edge: two tabs of 50 in a width of 300 start at 200 and 250.
    double x = width();
    for (const Area& area : _areas)
        x -= area.button->width();
    for (const auto& [button, component] : _areas) {
        const bool coversTabs = isSingle || component->useSwitchableArea();
        // A content that does not share the tabs' strip ends above it; where there is less height
        // than a tab, it gets 0.
        component->setSize(width(), std::max(0.0, coversTabs ? height() : height() - button->height()));
        button->setPosition(x, height() - button->height());
        x += button->width();
    }
}

void SwitchableComponent::destroy()
{
    for (const Area& area : _areas)
        area.component->destroy();
    // The child list holds the contents as well, so both have to be emptied to let them go.
    _areas.clear();
    removeAllChildren();
    QZContainer::destroy();
}

}  // namespace aulivo
