#include "core/DelayEventDispatcher.h"

#include <algorithm>
#include <ranges>

#include "core/DelayEventProxy.h"

namespace aulivo {
namespace {

constexpr std::size_t mostHeld = 500;  // each further event looks through them

bool isOfType(const DelayEventProxy& held, const QString& type)
{
    return held.event() && held.event()->type() == type;
}

}  // namespace

void DelayEventDispatcher::dispatchDelayEvent(const std::shared_ptr<Event>& event, double delayMsec, int delayType)
{
    hurry(delayMsec, {}, {event.get()});
    if (delayMsec <= 0) {
        dispatchEvent(event);
        return;
    }
    const auto proxy = make<DelayEventProxy>(event, share<EventSource>(this), delayMsec, delayType);
    proxy->addEventListener(DelayEventProxy::COMPLETE, {this, [this, delivered = proxy.get()] {
                                                            std::erase_if(_queuingDatas, [&](const auto& held) {
                                                                return held.get() == delivered;
                                                            });
                                                        }});
    _queuingDatas.push_back(proxy);
    proxy->doDelayDispatch();
    if (_queuingDatas.size() <= mostHeld)
        return;
    const auto oldest = _queuingDatas.front();
    oldest->forceDispatch();
}

void DelayEventDispatcher::hurry(double delayMsec, std::optional<int> delayType, std::vector<const Event*> later)
{
    Proxies hurried;
    for (const auto& held : _queuingDatas | std::views::reverse) {
        const bool comesInTime = delayMsec > 0 && held->remainingMsec() <= delayMsec;
        const auto follows = [&](const Event* other) { return hasToFollow(*other, *held->event()); };
        if (!held->event() || comesInTime || (held->delayType() != delayType && std::ranges::none_of(later, follows)))
            continue;
        later.push_back(held->event().get());
        hurried.push_back(held);
    }
    for (const auto& held : hurried | std::views::reverse)
        held->hurry(delayMsec);
}

void DelayEventDispatcher::dispatchAllEvent()
{
    const auto held = _queuingDatas;
    for (const auto& proxy : held)
        proxy->forceDispatch();
}

void DelayEventDispatcher::dispatchSelectedTypeEvent(int selectedDelayType)
{
    hurry(0, selectedDelayType);
}

void DelayEventDispatcher::dropAllEvent()
{
    for (const auto& proxy : std::exchange(_queuingDatas, {}))
        proxy->drop();
}

void DelayEventDispatcher::dropEvents(const QString& type)
{
    std::erase_if(_queuingDatas, [&](const auto& held) {
        const bool isMeant = isOfType(*held, type);
        if (isMeant)
            held->drop();
        return isMeant;
    });
}

bool DelayEventDispatcher::isHeld(const QString& type) const
{
    return std::ranges::any_of(_queuingDatas, [&](const auto& held) { return isOfType(*held, type); });
}

}  // namespace aulivo
