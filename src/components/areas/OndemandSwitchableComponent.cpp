/*
 * Answers the questions of SwitchableComponent for a recording, with areas and texts from the
 * recording's own settings. They are asked during initialize(), so those settings must be there
 * before.
 */
#include "components/areas/OndemandSwitchableComponent.h"

#include "business/room/CustomAreaUtil.h"
#include "components/areas/DescriptionComponent.h"
#include "components/chat/OndemandTextChatComponent.h"
#include "data/settings/OndemandDefine.h"

namespace aulivo {

std::vector<std::uint32_t> OndemandSwitchableComponent::areaList() const
{
    return OndemandCustomAreaUtil::areaList();
}

std::uint32_t OndemandSwitchableComponent::initActiveType() const
{
    return OndemandCustomAreaUtil::initActiveType();
}

std::shared_ptr<SwitchableContainer> OndemandSwitchableComponent::createChatComponent(
    double /*buttonDisabledWidth*/) const
{
    // This chat is not told how wide the tabs are. Whether it reaches down beside them depends on
    // its useSwitchableArea(), which the base class asks in layout().
    return make<OndemandTextChatComponent>();
}

std::shared_ptr<SwitchableContainer> OndemandSwitchableComponent::createDescComponent() const
{
    const auto define = OndemandDefine::getInstance();
    return make<DescriptionComponent>(define->ondemandTitle(), define->description());
}

}  // namespace aulivo
