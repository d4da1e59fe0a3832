#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What the user does with the window of a poll.
class LiveQuickEnquetePopoverViewContentEvent final : public EventClass<LiveQuickEnquetePopoverViewContentEvent> {
public:
    static inline const QString DID_CLOSE_WINDOW = u"didCloseWindow"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
