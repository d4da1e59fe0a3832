#pragma once

#include <vector>

#include "business/questionnaires/QuestionData.h"

namespace aulivo {

/// A questionnaire, and the answers to it.
class FormEnqueteData final : public Object {
public:
    static std::shared_ptr<FormEnqueteData> parse(const QString& xml);  ///< none for what is no questionnaire

    QString title;
    QString abstract;
    std::vector<std::shared_ptr<QuestionData>> questions;
    // Not shown yet
    QString subAbstract;
    QString submitButtonLabel;

    /// What keeps the answers from being sent, each kind once; empty when nothing does.
    [[nodiscard]] std::vector<QuestionData::Status> answerStatus() const;
    [[nodiscard]] Value answers() const;  ///< by the questions' ids, as the service takes them
};

}  // namespace aulivo
