#pragma once

#include <vector>

#include "runtime/event/EventSource.h"

namespace aulivo {

class DelayEventProxy;

/// Dispatches events at once or holds them back for a while. Held events can be released early, all or by their delay
/// type; they come in the order in which they were handed over.
class DelayEventDispatcher : public EventSource {
public:
    using EventSource::EventSource;

    void dispatchDelayEvent(const std::shared_ptr<Event>& event, double delayMsec = 0, int delayType = 0);
    void dispatchAllEvent();
    void dispatchSelectedTypeEvent(int selectedDelayType);
    void dropAllEvent();  ///< nobody hears of those that are still held

private:
    std::vector<std::shared_ptr<DelayEventProxy>> _queuingDatas;
};

}  // namespace aulivo
