/*
 * Supplies SwitchableComponent with what is special to a live seminar: which areas there are,
 * which one comes first, and the components for them. The base class asks while it initializes, so
 * the settings must be there by then.
 */
#include "components/areas/LiveSwitchableComponent.h"

#include "business/room/CustomAreaUtil.h"
#include "components/areas/DescriptionComponent.h"
#include "components/chat/LiveTextChatComponent.h"

namespace aulivo {

std::vector<std::uint32_t> LiveSwitchableComponent::areaList() const
{
    return LiveCustomAreaUtil::areaList();
}

std::uint32_t LiveSwitchableComponent::initActiveType() const
{
    return LiveCustomAreaUtil::initActiveType();
}

std::shared_ptr<SwitchableContainer> LiveSwitchableComponent::createChatComponent(double buttonDisabledWidth) const
{
    // The width is what the tabs take up, or 0 if the chat is the only area.
    return make<LiveTextChatComponent>(true, buttonDisabledWidth);
}

std::shared_ptr<SwitchableContainer> LiveSwitchableComponent::createDescComponent() const
{
    const auto define = LiveDefine::getInstance();
    // Both texts are read once, here; later changes do not reach the component.
    return make<DescriptionComponent>(define->seminarTitle(), define->description());
}

}  // namespace aulivo
