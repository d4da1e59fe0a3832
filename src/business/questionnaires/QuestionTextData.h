#pragma once

#include "business/questionnaires/QuestionData.h"

namespace aulivo {

/// A question that is answered with a text.
class QuestionTextData final : public QuestionData {
public:
    QuestionTextData(const XmlNode& question, bool isMultiline);

    const bool isMultiline;
    const int min;  ///< units of an answer that is required
    const int max;  ///< half the bytes of any answer, as servers count them

protected:
    [[nodiscard]] Status judge(const Value& answer) const override;
};

}  // namespace aulivo
