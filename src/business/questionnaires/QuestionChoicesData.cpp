/*
 * Reads the choices of a question from its XML and decides whether an answer to it counts as
 * empty.
 */
#include "business/questionnaires/QuestionChoicesData.h"

#include "runtime/value/Numbers.h"

namespace aulivo {

QuestionChoicesData::QuestionChoicesData(const XmlNode& question, bool isMultiple)
    : QuestionData(question), isMultiple(isMultiple)
{
    for (const XmlNode& choice : question.children("CHOICE"))
        choices.push_back({.title = choice.attribute("TITLE"),
                           .key = numbers::toInt32(numbers::fromText(choice.attribute("VALUE"))),
                           .isSelected = choice.attribute("DEFAULT") == u"TRUE"});
}

QuestionData::Status QuestionChoicesData::judge(const Value& answer) const
{
    // A single choice is empty at -1, a multiple one at a list without keys; keys are not compared
    // with the choices.
    const bool isEmpty = isMultiple ? answer.size() == 0 : answer.toInt32() == -1;
    return required && isEmpty ? ERROR_TYPE_EMPTY_ANSWER : ACCEPT_SET_ANSWER;
}

}  // namespace aulivo
