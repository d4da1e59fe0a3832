#pragma once

#include "service/seminar/RoomStatus.h"

namespace aulivo::service {

/// The quick question to everybody, and what they answer.
class Poll {
public:
    Poll(Center& center, RoomStatus& status, Script& script);

private:
    void ask(const QString& question);
    void askForNumber(const QString& question, const QString& choices);
    void answer(const QString& name, const QString& answer);
    void showAnswers();
    void hideAnswers();
    void close();

    void begin(const QString& question, int choices);

    Center& _center;
    RoomStatus& _status;
    Value _poll;                          // as clients get it
    std::map<QString, QString> _answers;  // by name
};

}  // namespace aulivo::service
