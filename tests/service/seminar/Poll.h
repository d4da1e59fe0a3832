#pragma once

#include "service/seminar/RoomStatus.h"

namespace aulivo::service {

/// The quick question to everybody, and what they answer.
class Poll {
public:
    Poll(Center& center, RoomStatus& status, Script& script);

private:
    void begin(const QString& question, int choices, bool useYesNo);
    void answer(const QString& name, const QString& answer);
    void showAnswers();
    void showCounts();
    void hideAnswers();
    void close();

    Center& _center;
    RoomStatus& _status;
    Value _poll;                          // as clients get it
    std::map<QString, QString> _answers;  // by name
};

}  // namespace aulivo::service
