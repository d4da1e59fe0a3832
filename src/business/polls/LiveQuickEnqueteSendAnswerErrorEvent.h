#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Somebody who only observes the seminar has tried to answer a poll.
class LiveQuickEnqueteSendAnswerErrorEvent final : public EventClass<LiveQuickEnqueteSendAnswerErrorEvent> {
public:
    static inline const QString IS_OBSERVER = u"isObserver"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
