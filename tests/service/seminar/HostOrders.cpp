#include "service/seminar/HostOrders.h"

namespace aulivo::service {

HostOrders::HostOrders(Center& center)
{
    center.setAnswer("requestVideoSources", [&center](const auto&, const auto&) {
        auto sources = Value::list();
        for (const auto& [name, person] : center.people()) {
            if (person.isHost)
                sources.append(person.status());
        }
        return sources;
    });
    center.setAnswer("rejectRequestToBePresenter", [](const auto&, const auto&) { return Value::list(); });
    for (const auto* order :
         {"orderChangePresenterVideoSource", "orderBePresenterVideoSource", "requestChangePresenterVideoSource",
          "orderChangeAwayModeOfPresenter", "orderChangeAudioSeminarMode", "orderChangeAudioOffModeOfPresenter",
          "changePresenterVideoAvatar", "coercionExit", "coercionRemark", "changeProhibitChatList",
          "getProhibitEntryList"})
        center.setAnswer(order, [](const auto&, const auto&) { return nullptr; });
}

}  // namespace aulivo::service
