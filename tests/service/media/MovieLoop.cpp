/*
 * Has the movie file made first, then loads it and on each frame hands on the messages whose time
 * has come. After the last one it starts over with a larger shift, so that timestamps go on rising
 * from round to round.
 */
#include "service/media/MovieLoop.h"

#include "runtime/time/Schedule.h"
#include "service/rtmp/mediaKind.h"

namespace aulivo::service {
namespace {

/// Such that its end and its beginning fit together.
TestMovie asLoop(TestMovie movie)
{
    constexpr double usualSeconds = 20;
    // An endless movie would never become a finished file.
    if (movie.seconds == 0)
        movie.seconds = usualSeconds;
    movie.options += {"-flvflags", "no_sequence_end"};
    return movie;
}

bool describesTheStream(const RtmpMessage& message)
{
    return message.type == RtmpMessage::Type::DataAmf0 || isDecoderHeader(message);
}

}  // namespace

MovieLoop::MovieLoop(TestMovie movie, Receiver receiver)
    : _movie(asLoop(std::move(movie))), _receiver(std::move(receiver))
{
}

void MovieLoop::initialize()
{
    Object::initialize();
    _movie.make([this] { begin(); });
}

void MovieLoop::begin()
{
    _recording.emplace(_movie.file());
    _beganMs = Schedule::instance().now();
    Schedule::instance().addEventListener(Schedule::enterFrame, {this, &MovieLoop::sendWhatIsDue});
}

void MovieLoop::sendWhatIsDue()
{
    // The receiver may let go of the loop while messages are still being sent.
    const auto self = share(this);
    const double position = Schedule::instance().now() - _beganMs;
    const auto& messages = _recording->messages();
    // With a movie of 20 s, a message at 40 ms is due at 20040 ms in the second round.
    while (messages[_next].timestamp + _shiftMs <= position) {
        RtmpMessage message = messages[_next];
        message.timestamp += static_cast<std::uint32_t>(_shiftMs);
        // Later rounds leave out what the receiver already got in the first.
        if (_shiftMs == 0 || !describesTheStream(message))
            _receiver(message);
        if (++_next == messages.size()) {
            _next = 0;
            _shiftMs += _movie.seconds() * 1000;
        }
    }
}

}  // namespace aulivo::service
