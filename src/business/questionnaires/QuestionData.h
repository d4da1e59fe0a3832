#pragma once

#include "runtime/encoding/XmlNode.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// One question of a questionnaire, and the answer to it.
class QuestionData : public Object {
public:
    enum Status {
        ALREADY_SET_ANSWER = -1,  ///< nobody has answered yet
        ACCEPT_SET_ANSWER = 0,
        ERROR_TYPE_OVER_LENGTH = 1,
        ERROR_TYPE_EMPTY_ANSWER = 2,
        ERROR_TYPE_INVALID_CHAR = 3,
    };

    explicit QuestionData(const XmlNode& question);

    const bool required;
    const QString title;
    const int id;

    Status validateData(const Value& answer);  ///< without keeping it
    /// Keeps a valid answer. Force keeps any, and counts it as valid.
    Status setData(const Value& answer, bool forceMode = false);
    [[nodiscard]] const Value& answerData() const { return _answer; }  ///< missing: none was kept
    [[nodiscard]] Status answerStatus() const { return _status; }

protected:
    [[nodiscard]] virtual Status judge(const Value& answer) const = 0;

private:
    Value _answer;
    Status _status = ALREADY_SET_ANSWER;
};

}  // namespace aulivo
