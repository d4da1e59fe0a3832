/*
 * Builds a questionnaire from XML, checks the answers and packs them for sending. parse() takes
 * the titles from the headings and makes one question object for each QUESTION of a known mode.
 * The answers are then held by these question objects, so answerStatus() and answers() ask each of
 * them anew and keep nothing themselves.
 */
#include "business/questionnaires/FormEnqueteData.h"

#include "business/questionnaires/QuestionChoicesData.h"
#include "business/questionnaires/QuestionTextData.h"
#include "core/DebugTrace.h"
#include "core/StringUtils.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

/// Those of several headings are joined.
QString titleOf(const XmlNode& root, const char* name)
{
    QString title;
    for (const XmlNode& heading : root.children(QString::fromUtf8(name)))
        title += heading.attribute("TITLE");
    return title;
}

std::shared_ptr<QuestionData> questionFrom(const XmlNode& node)
{
    // The mode picks the class, and the flag picks the variant: TEXTAREA and CHECKBOX pass true,
    // the other modes of their class false. An unknown mode gives null, and parse() leaves that
    // question out without rejecting the form.
    const QString mode = node.attribute("MODE");
    if (mode == u"SINGLELINETEXT" || mode == u"TEXT" || mode == u"TEXTAREA")
        return make<QuestionTextData>(node, mode == u"TEXTAREA");
    if (mode == u"RADIOBUTTON" || mode == u"CHECKBOX")
        return make<QuestionChoicesData>(node, mode == u"CHECKBOX");
    return nullptr;
}

}  // namespace

std::shared_ptr<FormEnqueteData> FormEnqueteData::parse(const QString& xml)
{
    // An Error thrown anywhere while reading, also by a question's constructor, gives up the whole
    // form, so callers get either a complete object or null.
    try {
        const XmlNode root = XmlNode::parse(xml);
        auto form = make<FormEnqueteData>();
        form->title = titleOf(root, "H1");
        form->abstract = titleOf(root, "H2");
        form->subAbstract = titleOf(root, "H3");
        form->submitButtonLabel = titleOf(root, "FORM");
        for (const XmlNode& node : root.children("QUESTION")) {
            if (const auto question = questionFrom(node))
                form->questions.push_back(question);
        }
        return form;
    } catch (const Error& error) {
        DebugTrace::sendLog(u"[FormEnqueteData] "_s + error.message());
        return nullptr;
    }
}

std::vector<QuestionData::Status> FormEnqueteData::answerStatus() const
{
    using Question = QuestionData;
    const auto hasAny = [this](Question::Status status) {
        return std::ranges::any_of(questions, [&](const auto& question) {
            const auto own = question->answerStatus();
            // A required question that reports ALREADY_SET_ANSWER is counted as empty; one that
            // isn't required doesn't hold anything up.
            const bool isOpen = own == Question::ALREADY_SET_ANSWER && question->required;
            return own == status || (isOpen && status == Question::ERROR_TYPE_EMPTY_ANSWER);
        });
    };
    std::vector<Question::Status> errors;
    // The order here is the order of the result, whatever the order of the questions. Two texts
    // that are too long and one required question left empty give OVER_LENGTH, EMPTY_ANSWER, each
    // once.
    for (const auto error :
         {Question::ERROR_TYPE_OVER_LENGTH, Question::ERROR_TYPE_EMPTY_ANSWER, Question::ERROR_TYPE_INVALID_CHAR}) {
        if (hasAny(error))
            errors.push_back(error);
    }
    return errors;
}

Value FormEnqueteData::answers() const
{
    auto answers = Value::record();
    for (const auto& question : questions) {
        const Value& answer = question->answerData();
        // Unanswered questions get no entry. Text loses its control characters except returns,
        // other values go as they are. A form where only question 7 is answered with "yes" gives
        // {"answer": {"7": "yes"}}.
        if (!answer.isMissing())
            answers.set(
                QString::number(question->id),
                answer.isText() ? Value(StringUtils::removeControlCharacterAllowReturn(answer.toText())) : answer);
    }
    return Value::record({{"answer", answers}});
}

}  // namespace aulivo
