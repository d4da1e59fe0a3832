#pragma once

#include <vector>

#include "runtime/event/EventSource.h"

namespace aulivo {

/// Remembers listeners added to other sources, so that an owner can take them all off at once.
class EventListenerStore {
public:
    void addEventListener(const std::shared_ptr<EventSource>& dispatcher, const QString& type,
                          const EventHandler& listener, bool useCapture = false, int priority = 0);
    void removeAllEventListener();

private:
    struct ListenerData {
        std::weak_ptr<EventSource> dispatcher;
        QString type;
        EventHandler listener;
        bool useCapture;
    };

    std::vector<ListenerData> _listeners;
};

}  // namespace aulivo
