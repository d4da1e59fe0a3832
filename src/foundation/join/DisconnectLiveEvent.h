#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// A live seminar is being left.
class DisconnectLiveEvent final : public Event {
public:
    static inline const QString WILL_START_DISCONNECT_SEMINAR = u"willStartDisconnectSeminar"_s;
    static inline const QString DID_COMPLETE_DISCONNECT_SEMINAR = u"didCompleteDisconnectSeminar"_s;

    explicit DisconnectLiveEvent(const QString& type) : Event(type) {}

    [[nodiscard]] std::shared_ptr<Event> clone() const override { return make<DisconnectLiveEvent>(type()); }
};

}  // namespace aulivo
