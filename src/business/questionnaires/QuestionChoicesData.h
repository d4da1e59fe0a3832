#pragma once

#include <vector>

#include "business/questionnaires/QuestionData.h"

namespace aulivo {

/// A question that is answered with one of several choices, or with any number of them. The answer is the choice's key,
/// -1 for none, or the list of keys.
class QuestionChoicesData final : public QuestionData {
public:
    struct ChoiceData {
        QString title;
        int key = 0;
        bool isSelected = false;  ///< from the beginning
    };

    QuestionChoicesData(const XmlNode& question, bool isMultiple);

    const bool isMultiple;
    std::vector<ChoiceData> choices;

protected:
    [[nodiscard]] Status judge(const Value& answer) const override;
};

}  // namespace aulivo
