#pragma once

#include <QHash>
#include <QStringList>
#include <vector>

#include "runtime/event/EventHandler.h"

namespace aulivo {

/// Something that tells listeners what happens to it: at once, by priority, then in the order of registration.
/// Listeners end with their owner. An error in one listener goes to UncaughtErrors; the others still run.
class EventSource : public Object {
public:
    explicit EventSource(std::shared_ptr<EventSource> eventTarget = nullptr);  ///< reported in place of this source

    /// The same handler for the same type and phase counts once.
    void addEventListener(const QString& type, const EventHandler& handler, bool capture = false, int priority = 0);
    void addEventListener(const QStringList& types, const EventHandler& handler);
    void removeEventListener(const QString& type, const EventHandler& handler, bool capture = false);
    void removeEventListenersOf(const Object* owner);
    [[nodiscard]] bool hasEventListener(const QString& type) const;
    [[nodiscard]] bool willTrigger(const QString& type) const;  ///< here or on the way up

    /// For who shows the state of this source: calls the method now, and again after each event of these types.
    ///
    ///     room->follow({Changed::DID_CHANGE_PUBLISHING, Changed::DID_CHANGE_RECORDING}, this, &OnAirLamp::update);
    ///
    /// The method reads the state from the source: now there is no event yet. One that needs the event is a listener.
    template <std::derived_from<Object> Owner, class Class>
    void follow(const QStringList& types, Owner* owner, void (Class::*method)())
    {
        addEventListener(types, {owner, method});
        (owner->*method)();
    }

    /// False when a listener prevented the default. An event that was dispatched before goes out as a copy.
    bool dispatchEvent(const std::shared_ptr<Event>& event);
    bool dispatchEvent(const QString& type, const Value& payload = {});

protected:
    /// The sources around this one, nearest first, that hear its events too.
    [[nodiscard]] virtual std::vector<std::shared_ptr<EventSource>> eventParents() const { return {}; }
    virtual void eventListenerAdded(const QString& /*type*/) {}

private:
    struct Listener {
        EventHandler handler;
        int priority = 0;
        bool capture = false;
    };

    void deliver(Event& event, Event::Phase phase);

    QHash<QString, std::vector<Listener>> _listeners;
    std::weak_ptr<EventSource> _eventTarget;
};

}  // namespace aulivo
