/*
 * Plays one movie for everybody by keeping a state and a clock, and broadcasts both at each
 * change. Script sentences and hosts' commands meet in play, pause and set, and set is the one
 * place where the state changes. The position is never counted up but worked out from the time of
 * the last change whenever somebody asks.
 */
#include "service/seminar/Movies.h"

namespace aulivo::service {
namespace {

const QString movieName = QStringLiteral("movie");

// Answers to hosts
constexpr int done = 1;
// Shares its number with doesNotPlay, but the two never answer the same command: this one is for
// starting, the other for pausing and stopping.
constexpr int unknownMovie = -1;
constexpr int alreadyPlays = -2;
constexpr int doesNotPlay = -1;

}  // namespace

Movies::Movies(RtmpServer& server, Center& center, RoomStatus& status, Script& script)
    : _center(center),
      _movie(server.application("movie"), movieName,
             {.width = 320,
              .height = 240,
              .framesPerSecond = 10,
              .seconds = 120,
              .options = {"-preset", "ultrafast"},
              .title = "Movie"})
{
    teach(script);
    answerHosts();
    countThoseWhoHaveSeenIt();
    // Given as a function and not as a value, because the position moves on while the movie plays.
    status.compute("movie", [this] { return toList(); });
    center.setAnswer("getCurrentMovieStatus", [this](const auto&, const auto&) { return toList(); });
}

void Movies::teach(Script& script)
{
    script.teach("the movie plays", [this](const auto&) { play(true); });
    script.teach("the movie plays without the presenter", [this](const auto&) { play(false); });
    script.teach("the movie pauses", [this](const auto&) { pause(); });
    script.teach("the movie ends", [this](const auto&) { set(Ended); });
    script.teach("the movie stops", [this](const auto&) { set(Stopped); });
}

void Movies::answerHosts()
{
    for (const auto* command : {"playMovie", "startSeminarAndMovie"})
        _center.setAnswer(command, [this](const auto&, const Value& order) { return start(order); });
    _center.setAnswer("pauseMovie", [this](const auto&, const auto&) { return pause(); });
    // A paused or ended movie can still be stopped; only one that is stopped already gets -1.
    _center.setAnswer("stopMovie", [this](const auto&, const auto&) {
        if (_state == Stopped)
            return doesNotPlay;
        set(Stopped);
        return done;
    });
}

void Movies::countThoseWhoHaveSeenIt()
{
    // Names are kept in a set, so a viewer who reports twice counts once. With two of five people
    // done, hosts get [2, 5].
    _center.setAnswer("noticeFinishPlayingMovie", [this](const Person& viewer, const auto&) {
        _haveSeenIt.insert(viewer.name);
        _center.callHosts("noticeFinishPlayingMovie", counts());
        return Value();
    });
    _center.setAnswer("getFinishPlayingMovieStatus", [this](const Person& asking, const auto&) {
        _center.call(asking, "noticeFinishPlayingMovie", counts());
        return Value();
    });
}

Value Movies::counts() const
{
    return Value::list({_haveSeenIt.size(), _center.people().size()});
}

// The first item of the order names the movie and the third says whether the presenter stays. A
// paused movie passes both checks and goes on from where it was.
Value Movies::start(const Value& order)
{
    if (order[0] != movieName)
        return unknownMovie;
    if (_state == Playing)
        return alreadyPlays;
    play(order[2].truth());
    return done;
}

// The state changes in the callback that make receives. Whether the presenter is shown is noted at
// once.
void Movies::play(bool withPresenter)
{
    _withPresenter = withPresenter;
    _movie.make([this] { set(Playing); });
}

int Movies::pause()
{
    if (_state != Playing)
        return doesNotPlay;
    set(Pausing);
    return done;
}

// The old state and position must be read before the clock and the state are overwritten. Played
// from 0 at time 1000 and paused at 5000, the movie keeps 4000; played again at 9000, it is at
// 5000 when the clock shows 10000. Leaving Stopped or Ended starts from 0 and forgets who has seen
// it.
void Movies::set(State state)
{
    const bool begins = _state == Stopped || _state == Ended;
    _stoppedAtMs = begins || state == Stopped ? 0 : positionMs();
    if (begins)
        _haveSeenIt.clear();
    _playsSince = Schedule::instance().now();
    _state = state;
    _center.broadcast("changeMovieStatus", toList());
}

// Time since the last change counts only while playing; in the other states the position stands
// still.
double Movies::positionMs() const
{
    return _stoppedAtMs + (_state == Playing ? Schedule::instance().now() - _playsSince : 0);
}

Value Movies::toList() const
{
    return Value::list({movieName, _state, positionMs(), _withPresenter});
}

}  // namespace aulivo::service
