#pragma once

#include <set>

#include "service/media/RecordedMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "service/seminar/RoomStatus.h"

namespace aulivo::service {

/// The movie that everybody watches together: the movie server has it, the center says where it is. Hosts may command
/// it, too; its hash is "movie".
class Movies {
public:
    Movies(RtmpServer& server, Center& center, RoomStatus& status, Script& script);

private:
    enum State { Stopped = 0, Pausing = 1, Ended = 2, Playing = 16 };

    void teach(Script& script);
    void answerHosts();
    void countThoseWhoHaveSeenIt();

    void play(bool withPresenter);
    int pause();
    void set(State state);
    [[nodiscard]] Value start(const Value& order);
    [[nodiscard]] double positionMs() const;
    [[nodiscard]] Value toList() const;  ///< as clients get it
    [[nodiscard]] Value counts() const;

    Center& _center;
    RecordedMovie _movie;
    State _state = Stopped;
    bool _withPresenter = true;
    double _stoppedAtMs = 0;
    double _playsSince = 0;
    std::set<QString> _haveSeenIt;
};

}  // namespace aulivo::service
