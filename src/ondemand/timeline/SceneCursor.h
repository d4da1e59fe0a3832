#pragma once

#include "ondemand/loading/OndemandData.h"

namespace aulivo {

/// How far somebody has followed what was recorded. It begins anew with each scene.
class SceneCursor {
public:
    void beginAnew() { _next = 0; }

    /// The next event that has happened by that time of the scene; none when there is no further one.
    template <class Event>
    [[nodiscard]] std::shared_ptr<Event> take(const OndemandRecordData<Event>& record, int scene, int timeMs)
    {
        if (std::exchange(_scene, scene) != scene)
            beginAnew();
        const auto event = upcoming(record);
        if (!event || event->eventTime() > timeMs)
            return nullptr;
        ++_next;
        return event;
    }
    /// What is still to come in the scene, or none.
    template <class Event>
    [[nodiscard]] std::shared_ptr<Event> upcoming(const OndemandRecordData<Event>& record) const
    {
        const auto& events = record.of(_scene);
        return _next < events.size() ? events[_next] : nullptr;
    }

private:
    int _scene = 0;
    std::size_t _next = 0;
};

}  // namespace aulivo
