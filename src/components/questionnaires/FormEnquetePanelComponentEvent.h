#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What a questionnaire's form tells its window, and the window its owner.
class FormEnquetePanelComponentEvent final : public EventClass<FormEnquetePanelComponentEvent> {
public:
    static inline const QString WILL_SEND_FORM_ENQUETE_REPLY = u"willSendFormEnqueteReply"_s;  ///< all is answered well
    static inline const QString WILL_CLOSE_FORM_ENQUETE_WINDOW = u"willCloseFormEnqueteWindow"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
