#pragma once

#include "service/media/RecordedMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "service/seminar/RoomStatus.h"

namespace aulivo::service {

/// The movie that everybody watches together: the movie server has it, the center says where it is.
class Movies {
public:
    Movies(RtmpServer& server, Center& center, RoomStatus& status, Script& script);

private:
    enum State { Pausing = 1, Ended = 2, Playing = 16 };

    void play();
    void pause() { set(Pausing); }
    void end() { set(Ended); }
    void set(State state);
    [[nodiscard]] double positionMs() const;
    [[nodiscard]] Value toList() const;  ///< as clients get it

    Center& _center;
    RecordedMovie _movie;
    State _state = Ended;
    double _stoppedAtMs = 0;
    double _playsSince = 0;
};

}  // namespace aulivo::service
