#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What became of an answer to a poll, which is the value.
class QuickEnquetePanelModelEvent final : public EventClass<QuickEnquetePanelModelEvent> {
public:
    static inline const QString WILL_SEND_ANSWER = u"willSendAnswer"_s;
    static inline const QString DID_ERROR_VALIDATION_CHANGE_ANSWER = u"didErrorValidationChangeAnswer"_s;
    static inline const QString DID_ERROR_VALIDATION_SAME_ANSWER = u"didErrorValidationSameAnswer"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
