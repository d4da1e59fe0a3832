/*
 * Sends notices from the hosts and answers the orders hosts give about each other. Few of the
 * orders have an effect: most are acknowledged with null so that the caller gets a reply.
 */
#include "service/seminar/HostOrders.h"

namespace aulivo::service {

HostOrders::HostOrders(Center& center, Script& script)
{
    // Without a link, "url" is still sent, but empty. The lambda is copied into both sentences,
    // while the center is held by reference and must outlive them.
    const auto notify = [&center](const QString& text, const QString& link) {
        center.broadcast("onNotice", Value::record({{"mess", text}, {"url", link}}));
    };
    script.teach("the hosts notify TEXT", [notify](const auto& words) { notify(words[0], {}); });
    script.teach("the hosts notify TEXT with the link ADDRESS",
                 [notify](const auto& words) { notify(words[0], words[1]); });
    script.teach("WHO logs in elsewhere",
                 [&center](const auto& words) { center.call(center.person(words[0]), "rejectByDoubleConnection"); });
    // Built from the center's people at each request, so it shows their present status; without
    // hosts the list is empty.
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
          "changePresenterVideoAvatar", "getProhibitEntryList"})
        center.setAnswer(order, [](const auto&, const auto&) { return nullptr; });
}

}  // namespace aulivo::service
