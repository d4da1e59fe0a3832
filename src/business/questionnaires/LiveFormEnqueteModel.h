#pragma once

#include "business/questionnaires/FormEnqueteModel.h"

namespace aulivo {

/// Sends the answers to a questionnaire of a live seminar. Observers' answers don't count: that is told by a
/// LiveFormEnqueteSubmitAnswerErrorEvent, too.
class LiveFormEnqueteModel : public FormEnqueteModel {
public:
    using FormEnqueteModel::FormEnqueteModel;

    [[nodiscard]] bool countsAnswers() const override;

protected:
    void submitAnswer(const QString& amfUrl) override;
};

}  // namespace aulivo
