/*
 * Adds listeners to their sources and keeps the arguments that removal needs again. Sources are
 * held weakly, so the store does not keep them alive.
 */
#include "core/EventListenerStore.h"

namespace aulivo {

void EventListenerStore::addEventListener(const std::shared_ptr<EventSource>& dispatcher, const QString& type,
                                          const EventHandler& listener, bool useCapture, int priority)
{
    dispatcher->addEventListener(type, listener, useCapture, priority);
    _listeners.push_back({dispatcher, type, listener, useCapture});
}

void EventListenerStore::removeAllEventListener()
{
    // The list is emptied before the loop, so a listener added meanwhile is kept for the next
    // removal.
    for (const ListenerData& data : std::exchange(_listeners, {})) {
        if (const auto dispatcher = data.dispatcher.lock())
            dispatcher->removeEventListener(data.type, data.listener, data.useCapture);
    }
}

}  // namespace aulivo
