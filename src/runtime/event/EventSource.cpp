/*
 * Keeps listeners by event type, sorted by falling priority, and carries events past them.
 * dispatchEvent fixes the path: the parents from the outermost inwards, the source itself, then
 * the parents outwards if the event bubbles. deliver runs the listeners of one station on that
 * path. Both work on the same event, whose flags tell the next station or listener whether to go
 * on.
 */
#include "runtime/event/EventSource.h"

#include <algorithm>
#include <ranges>

#include "runtime/object/UncaughtErrors.h"

namespace aulivo {

EventSource::EventSource(std::shared_ptr<EventSource> eventTarget) : _eventTarget(eventTarget) {}

void EventSource::addEventListener(const QString& type, const EventHandler& handler, bool capture, int priority)
{
    auto& listeners = _listeners[type];
    // Lapsed handlers stay in the list until a sweep like this one, which is why hasEventListener
    // tests each handler too.
    std::erase_if(listeners, [](const Listener& listener) { return !listener.handler; });
    const auto isSame = [&](const Listener& other) { return other.capture == capture && other.handler == handler; };
    if (std::ranges::any_of(listeners, isSame))
        return;
    // Inserting before the first lower priority keeps equals in order of registration: into 5, 0,
    // 0 a new 3 goes second and a new 0 last.
    const auto behind =
        std::ranges::find_if(listeners, [&](const Listener& other) { return other.priority < priority; });
    listeners.insert(behind, {handler, priority, capture});
    eventListenerAdded(type);
}

void EventSource::addEventListener(const QStringList& types, const EventHandler& handler)
{
    for (const QString& type : types)
        addEventListener(type, handler);
}

void EventSource::removeEventListener(const QString& type, const EventHandler& handler, bool capture)
{
    const auto found = _listeners.find(type);
    if (found == _listeners.end())
        return;
    std::erase_if(*found, [&](const Listener& other) { return other.capture == capture && other.handler == handler; });
    if (found->empty())
        _listeners.erase(found);
}

void EventSource::removeEventListenersOf(const Object* owner)
{
    for (auto& listeners : _listeners)
        std::erase_if(listeners, [owner](const Listener& listener) { return listener.handler.belongsTo(owner); });
}

bool EventSource::hasEventListener(const QString& type) const
{
    const auto found = _listeners.constFind(type);
    return found != _listeners.cend() &&
           std::ranges::any_of(*found, [](const Listener& listener) { return static_cast<bool>(listener.handler); });
}

bool EventSource::willTrigger(const QString& type) const
{
    // Parents count even for events that don't bubble, since their capture listeners hear those as
    // well.
    return hasEventListener(type) ||
           std::ranges::any_of(eventParents(), [&](const auto& parent) { return parent->hasEventListener(type); });
}

bool EventSource::dispatchEvent(const std::shared_ptr<Event>& original)
{
    // A target marks an event as dispatched before; its clone has neither that target nor the old
    // stop flags.
    const auto event = original->_target ? original->clone() : original;
    // Holds this source until the end, even if a listener drops the last other reference to it.
    const auto self = share(this);
    const auto replacement = _eventTarget.lock();
    event->_target = replacement ? replacement : self;

    // The path is fixed before the first listener runs: listeners may rebuild the tree.
    const auto parents = eventParents();
    for (const auto& parent : parents | std::views::reverse)
        parent->deliver(*event, Event::Phase::Capture);
    deliver(*event, Event::Phase::Target);
    if (event->_bubbles) {
        for (const auto& parent : parents)
            parent->deliver(*event, Event::Phase::Bubble);
    }
    event->_phase = Event::Phase::None;
    event->_currentTarget = nullptr;
    return !event->_prevented;
}

bool EventSource::dispatchEvent(const QString& type, const Value& payload)
{
    // With nobody to hear it no event is made, and nobody can have prevented it, hence true.
    if (!willTrigger(type))
        return true;
    return dispatchEvent(make<Event>(type, payload));
}

void EventSource::deliver(Event& event, Event::Phase phase)
{
    // stopPropagation takes effect here, between stations; the remaining listeners of the current
    // station still run unless _stoppedHere is set.
    if (event._stopped)
        return;
    const auto found = _listeners.constFind(event._type);
    if (found == _listeners.cend())
        return;

    event._phase = phase;
    // At the target, listeners see the replacement given to the constructor, if it still exists,
    // and not this source.
    event._currentTarget = phase == Event::Phase::Target ? event._target : share(this);
    const auto listeners = *found;  // a copy: what is removed meanwhile still hears this event, what is added does not
    for (const Listener& listener : listeners) {
        if (listener.capture != (phase == Event::Phase::Capture))
            continue;
        UncaughtErrors::guard([&] { listener.handler(event); });
        if (event._stoppedHere)
            return;
    }
}

}  // namespace aulivo
