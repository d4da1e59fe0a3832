#pragma once

#include "service/seminar/RoomStatus.h"

namespace aulivo::service {

/// What people write: chat messages, and the answers to a quick poll.
class Talk {
public:
    Talk(Center& center, RoomStatus& status, Script& script);

private:
    void say(const QString& name, const QString& text);
    void ask(const QString& question);
    void showAnswers(const QString& counts);
    void closePoll();

    Center& _center;
    RoomStatus& _status;
    Value _poll;  ///< as clients get it
};

}  // namespace aulivo::service
