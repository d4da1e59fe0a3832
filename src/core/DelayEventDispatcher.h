#pragma once

#include <functional>
#include <vector>

#include "runtime/event/EventSource.h"
#include "runtime/time/Timer.h"

namespace aulivo {

struct DelayEventProxy;

/// Dispatches events at once or holds them back for a while. Held events can be released early, all or by their delay
/// type; they come in the order in which they were handed over. A later event may overtake those that are held, except
/// where it waits for the same, or a derived class says that it has to follow them: then they come first, however long
/// they had to wait yet. When very many are held, the oldest comes early, too.
class DelayEventDispatcher : public EventSource {
public:
    using EventSource::EventSource;

    /// How long after it was handed over an event is due. Asked again while it is held, as that may change.
    using DelayMsec = std::function<double()>;

    void dispatchDelayEvent(const std::shared_ptr<Event>& event, const DelayMsec& delayMsec = {}, int delayType = 0);
    void dispatchAllEvent();
    void dispatchSelectedTypeEvent(int selectedDelayType);
    void dropAllEvent();  ///< nobody hears of those that are still held
    void dropEvents(const QString& type);
    [[nodiscard]] bool isHeld(const QString& type) const;

protected:
    void initialize() override;
    [[nodiscard]] virtual bool hasToFollow(const Event& /*later*/, const Event& /*earlier*/) const { return false; }

private:
    using Proxies = std::vector<std::shared_ptr<DelayEventProxy>>;

    void deliverWhatIsDue();
    template <class Predicate>
    [[nodiscard]] Proxies withAllBefore(Predicate isMeant) const;
    void deliver(const Proxies& proxies);
    template <class Predicate>
    void drop(Predicate isMeant);

    Proxies _queuingDatas;
    std::shared_ptr<Timer> _nextLook = make<Timer>(0, 1);
};

}  // namespace aulivo
