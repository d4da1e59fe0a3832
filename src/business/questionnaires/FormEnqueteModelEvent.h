#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A questionnaire is being sent, begins or ends.
class FormEnqueteModelEvent final : public EventClass<FormEnqueteModelEvent> {
public:
    static inline const QString DID_ERROR_ANSWER_DATA = u"didErrorAnswerData"_s;  ///< the list of what is wrong
    static inline const QString WILL_SUBMIT_DATA = u"willSubmitData"_s;  ///< the model still has the questionnaire
    static inline const QString DID_COMPLETE_SUBMIT_DATA = u"didCompleteSubmitData"_s;
    static inline const QString DID_ERROR_SUBMIT_DATA = u"didErrorSubmitData"_s;

    // On air
    static inline const QString DID_UPDATE_START_FORM_ENQUETE = u"didUpdateStartFormEnquete"_s;  ///< FormEnqueteData
    static inline const QString DID_UPDATE_STOP_FORM_ENQUETE = u"didUpdateStopFormEnquete"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
