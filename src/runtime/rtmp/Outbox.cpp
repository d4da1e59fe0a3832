/*
 * Orders and paces what a connection sends. `send` queues pictures in pieces, and `goOn` hands
 * them over as the log finds room, coming back by a timer while any are left. Everything else,
 * pictures in a tunnel included, goes to the transport at once, but types other than sound,
 * acknowledgements and user control flush the queue first to keep their place.
 */
#include "runtime/rtmp/Outbox.h"

#include "runtime/time/Clock.h"

namespace aulivo {

void Outbox::send(const RtmpMessage& message)
{
    using enum RtmpMessage::Type;
    switch (message.type) {
    case Video:
        if (_transport->isTunnel())
            break;
        _pictures.push_back({clock::now(), _writer.cut(message)});
        return goOn();
    case Audio:
    case Acknowledgement:
    case UserControl: break;
    default: finish();
    }
    give(_writer.write(message));
}

void Outbox::finish()
{
    for (const Picture& picture : std::exchange(_pictures, {}))
        give(picture.pieces.join());
}

const SendLog& Outbox::log()
{
    _log.setWaiting(_transport->bytesToSend());
    return _log;
}

double Outbox::picturesWaitedMs() const
{
    return _pictures.empty() ? 0 : clock::now() - _pictures.front().sentAtMs;
}

/// Sound alone can't tell a network that is full from a way that has got longer: a piece now and then does. The more
/// waits already, the rarer.
bool Outbox::isPieceDue() const
{
    constexpr double shortestPauseMs = 300;
    constexpr double mostMoreMs = 300;
    // A delay of 200 ms makes the pause 400 ms; from a delay of 600 ms on it stays at 600.
    const double pauseMs = shortestPauseMs + std::min(_log.delayMs() / 2, mostMoreMs);
    return clock::now() - _gavePieceAtMs > pauseMs && !_log.isStalled();
}

void Outbox::give(const QByteArray& bytes)
{
    _log.setWaiting(_transport->bytesToSend());
    _transport->send(bytes);
    _log.note(bytes.size());
}

void Outbox::goOn()
{
    constexpr double lookEveryMs = 10;  // nobody tells when bytes have arrived
    // A reference, so a piece noted by `give` already counts when the next one asks for room.
    const SendLog& present = log();
    while (!_pictures.empty() && (present.hasRoomFor(_pictures.front().pieces.front().size()) || isPieceDue())) {
        auto& pieces = _pictures.front().pieces;
        give(pieces.takeFirst());
        _gavePieceAtMs = clock::now();
        if (pieces.empty())
            _pictures.pop_front();
    }
    // `send` comes here too, so the old timer goes first and no more than one is pending.
    Schedule::instance().cancel(std::exchange(_next, 0));
    if (!_pictures.empty())
        _next = Schedule::instance().after(lookEveryMs, [this] { goOn(); });
}

}  // namespace aulivo
