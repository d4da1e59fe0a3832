#include "service/seminar/Movies.h"

namespace aulivo::service {
namespace {

const QString movieName = QStringLiteral("movie");

}  // namespace

Movies::Movies(RtmpServer& server, Center& center, RoomStatus& status, Script& script)
    : _center(center),
      _movie(server.application("movie"), movieName,
             {.width = 320,
              .height = 240,
              .framesPerSecond = 10,
              .seconds = 20,
              .options = {"-preset", "ultrafast"},
              .title = "Movie"})
{
    script.teach("the movie plays", this, &Movies::play);
    script.teach("the movie pauses", this, &Movies::pause);
    script.teach("the movie ends", this, &Movies::end);
    status.compute("movie", [this] { return toList(); });
    center.setAnswer("getCurrentMovieStatus", [this](const auto&, const auto&) { return toList(); });
}

void Movies::play()
{
    _movie.make([this] { set(Playing); });
}

void Movies::set(State state)
{
    _stoppedAtMs = _state == Ended ? 0 : positionMs();
    _playsSince = Schedule::instance().now();
    _state = state;
    _center.broadcast("changeMovieStatus", toList());
}

double Movies::positionMs() const
{
    return _stoppedAtMs + (_state == Playing ? Schedule::instance().now() - _playsSince : 0);
}

Value Movies::toList() const
{
    if (_state == Ended && _stoppedAtMs == 0)
        return Value::list();
    constexpr bool withPresenter = true;
    return Value::list({movieName, _state, positionMs(), withPresenter});
}

}  // namespace aulivo::service
