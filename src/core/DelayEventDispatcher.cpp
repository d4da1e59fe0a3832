#include "core/DelayEventDispatcher.h"

#include "core/DelayEventProxy.h"

namespace aulivo {

void DelayEventDispatcher::dispatchDelayEvent(const std::shared_ptr<Event>& event, double delayMsec, int delayType)
{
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
}

void DelayEventDispatcher::dispatchAllEvent()
{
    const auto held = _queuingDatas;
    for (const auto& proxy : held)
        proxy->forceDispatch();
}

void DelayEventDispatcher::dispatchSelectedTypeEvent(int selectedDelayType)
{
    const auto held = _queuingDatas;
    for (const auto& proxy : held) {
        if (proxy->delayType() == selectedDelayType)
            proxy->forceDispatch();
    }
}

void DelayEventDispatcher::dropAllEvent()
{
    for (const auto& proxy : std::exchange(_queuingDatas, {}))
        proxy->drop();
}

}  // namespace aulivo
