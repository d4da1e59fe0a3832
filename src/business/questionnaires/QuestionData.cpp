/*
 * Reads what questions have in common and keeps the answer, while judge() of the subclass decides
 * about it.
 */
#include "business/questionnaires/QuestionData.h"

#include "runtime/value/Numbers.h"

namespace aulivo {

QuestionData::QuestionData(const XmlNode& question)
    : required(question.attribute("REQUIRED") == u"TRUE"),
      title(question.attribute("TITLE")),
      id(numbers::toInt32(numbers::fromText(question.attribute("ID"))))
{
}

QuestionData::Status QuestionData::validateData(const Value& answer)
{
    return _status = judge(answer);
}

QuestionData::Status QuestionData::setData(const Value& answer, bool forceMode)
{
    // A refused answer leaves the former one in place, but the status already tells of the
    // refusal.
    if (validateData(answer) != ACCEPT_SET_ANSWER && !forceMode)
        return _status;
    _answer = answer;
    return _status = ACCEPT_SET_ANSWER;
}

}  // namespace aulivo
