#pragma once

#include "business/questionnaires/FormEnqueteModel.h"

namespace aulivo {

/// Sends the answers to a questionnaire of a recording.
class OndemandMobileFormEnqueteModel final : public FormEnqueteModel {
public:
    using FormEnqueteModel::FormEnqueteModel;

protected:
    void submitAnswer(const QString& amfUrl) override;
};

}  // namespace aulivo
