#pragma once

#include <optional>
#include <vector>

#include "runtime/event/EventSource.h"

namespace aulivo {

class DelayEventProxy;

/// Dispatches events at once or holds them back for a while. Held events can be released early, all or by their delay
/// type; they come in the order in which they were handed over. A later event may overtake those that are held, except
/// where a derived class says that it has to follow them: then they come first, however long they had to wait yet.
/// When very many are held, the oldest comes early, too.
class DelayEventDispatcher : public EventSource {
public:
    using EventSource::EventSource;

    void dispatchDelayEvent(const std::shared_ptr<Event>& event, double delayMsec = 0, int delayType = 0);
    void dispatchAllEvent();
    void dispatchSelectedTypeEvent(int selectedDelayType);
    void dropAllEvent();  ///< nobody hears of those that are still held
    void dropEvents(const QString& type);
    [[nodiscard]] bool isHeld(const QString& type) const;

protected:
    [[nodiscard]] virtual bool hasToFollow(const Event& /*later*/, const Event& /*earlier*/) const { return false; }

private:
    using Proxies = std::vector<std::shared_ptr<DelayEventProxy>>;

    /// Those of the type wait only that long from now on, and so does all that they or the later events have to follow.
    void hurry(double delayMsec, std::optional<int> delayType, std::vector<const Event*> later = {});

    Proxies _queuingDatas;
};

}  // namespace aulivo
