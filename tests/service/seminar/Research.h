#pragma once

#include "service/seminar/RoomStatus.h"

namespace aulivo::service {

/// The questionnaire that hosts have ready for the seminar, and what comes back.
class Research {
public:
    Research(HttpSite& site, Settings& settings, Center& center, RoomStatus& status, Script& script);

    std::function<void(const QString& answers)> onReply;

private:
    void start();
    void stop();

    Center& _center;
    RoomStatus& _status;
};

}  // namespace aulivo::service
