/*
 * Judges a text answer by three checks in turn: too short, too long, then characters outside the
 * basic plane.
 */
#include "business/questionnaires/QuestionTextData.h"

#include "core/StringUtils.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

int limit(const XmlNode& question, const char* name)
{
    return numbers::toInt32(numbers::fromText(question.child("CHOICE").attribute(QString::fromUtf8(name))));
}

}  // namespace

QuestionTextData::QuestionTextData(const XmlNode& question, bool isMultiline)
    : QuestionData(question), isMultiline(isMultiline), min(limit(question, "MIN")), max(limit(question, "MAX"))
{
}

QuestionData::Status QuestionTextData::judge(const Value& answer) const
{
    const QString text = answer.toText();
    if (required && text.size() < min)
        return ERROR_TYPE_EMPTY_ANSWER;
    // Bytes are compared, not characters: a max of 10 allows 20 bytes. The 64-bit product keeps a
    // large max from overflowing.
    if (static_cast<qint64>(StringUtils::getBytesTotal(text)) > 2LL * max)
        return ERROR_TYPE_OVER_LENGTH;
    return StringUtils::hasSurrogatePair(text) ? ERROR_TYPE_INVALID_CHAR : ACCEPT_SET_ANSWER;
}

}  // namespace aulivo
