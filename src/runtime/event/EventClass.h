#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// Base of all other events; copies them with whatever data they have:
///
///     class PageEvent final : public EventClass<PageEvent> {
///     public:
///         static inline const QString DID_TURN = u"didTurn"_s;
///         using EventClass::EventClass;  // takes the type and, if there is one, a value
///     };
template <class Self, std::derived_from<Event> Base = Event>
class EventClass : public Base {
public:
    using Base::Base;

    [[nodiscard]] std::shared_ptr<Event> clone() const override { return make<Self>(static_cast<const Self&>(*this)); }
};

}  // namespace aulivo
