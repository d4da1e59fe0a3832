/*
 * Builds the reply for a live seminar from the answers, the user and the seminar's settings, and
 * passes it to submit() of the base class. Observers are turned away with events instead.
 */
#include "business/questionnaires/LiveFormEnqueteModel.h"

#include "business/questionnaires/LiveFormEnqueteSubmitAnswerErrorEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"

namespace aulivo {

bool LiveFormEnqueteModel::countsAnswers() const
{
    return !MyUserData::getInstance()->isObserver();
}

void LiveFormEnqueteModel::submitAnswer(const QString& amfUrl)
{
    using Refused = LiveFormEnqueteSubmitAnswerErrorEvent;
    // This copy of the pointer keeps the questionnaire alive; initData() empties the model's own,
    // and the answers are read further down.
    const auto data = currentData();
    initData();
    if (!countsAnswers()) {
        // The general failure comes first, so listeners that know only FormEnqueteModelEvent also
        // learn that nothing was sent; the second event adds the reason.
        dispatchEvent(make<FormEnqueteModelEvent>(FormEnqueteModelEvent::DID_ERROR_SUBMIT_DATA));
        dispatchEvent(make<Refused>(Refused::IS_OBSERVER));
        return;
    }
    const auto define = LiveDefine::getInstance();
    if (!define)
        return;
    submit(amfUrl, define->publicKey(),
           Value::record({{"data", data->answers()},
                          {"name", MyUserData::getInstance()->uid},
                          {"userKey", define->isPublicSeminar() ? Value(nullptr) : Value(define->seminarUserID())},
                          {"tag", define->tag()}}),
           define->isRehearsal());
}

}  // namespace aulivo
