/*
 * Queues outgoing bytes and lets them out through flush, which obeys the pace, the window and the
 * planned cut. Without a pace, sending, acknowledgements and arriving bytes take effect at once;
 * with one, pump moves a share each way every 20 ms. Subclasses do the real reading and writing,
 * and report through bytesArrived and lost.
 */
#include "service/net/Link.h"

#include <limits>

namespace aulivo::service {
namespace {

constexpr double pumpMs = 20;
constexpr qint64 everything = std::numeric_limits<qint64>::max();

}  // namespace

Link::~Link()
{
    Schedule::instance().cancel(_nextPump);
}

void Link::send(const QByteArray& bytes)
{
    if (!_open || _closing)
        return;
    _waiting += bytes;
    sendOn();
}

void Link::setWindow(std::uint32_t bytes)
{
    _window = bytes;
    sendOn();
}

void Link::acknowledged(std::uint32_t bytesSoFar)
{
    _acknowledged = bytesSoFar;
    sendOn();
}

void Link::close()
{
    onBytes = {};
    onClosed = {};
    _closing = true;
    _window.reset();  // nobody listens for acknowledgements any more
    // A silent link doesn't finish here: what waits, and the closing itself, are left to the pump
    // that speakAgain starts.
    if (_waiting.isEmpty() && _open && !_silent)
        finish();
    else
        sendOn();
}

void Link::setBytesPerSecond(double limit)
{
    _bytesPerSecond = limit;
    limitReading(limit > 0);
    pump();
}

void Link::fallSilent()
{
    _silent = true;
    limitReading(true);
}

void Link::speakAgain()
{
    _silent = false;
    setBytesPerSecond(_bytesPerSecond);
}

void Link::stopReading()
{
    _reads = false;
    limitReading(true);
}

void Link::cutAfter(qint64 bytes)
{
    _bytesUntilCut = bytes;
    if (bytes == 0)
        abort();
}

void Link::bytesArrived()
{
    if (!_silent && _bytesPerSecond == 0)
        take(everything);
}

void Link::lost()
{
    if (!std::exchange(_open, false))
        return;
    // Called through a copy, as the handler may replace or clear onClosed.
    if (const auto closed = onClosed)
        closed();
}

void Link::sendOn()
{
    if (_open && !_silent && _bytesPerSecond == 0)
        flush(everything);
}

qint64 Link::roomInWindow() const
{
    // The difference survives the wrap at 32 bits: 100 sent and 4294967196 acknowledged are 200
    // bytes apart, so a window of 1000 leaves 800.
    return _window ? qint64(*_window) - std::int32_t(_sent - _acknowledged) : everything;
}

void Link::flush(qint64 most)
{
    const auto bytes = _waiting.left(std::min({most, roomInWindow(), _bytesUntilCut.value_or(everything)}));
    _waiting.remove(0, bytes.size());
    _sent += static_cast<std::uint32_t>(bytes.size());
    if (!bytes.isEmpty())
        write(bytes);
    // After cutAfter(1000) with 1500 bytes waiting, 1000 are written and the link finishes; the
    // other 500 stay behind.
    const bool cut = _bytesUntilCut && (*_bytesUntilCut -= bytes.size()) <= 0;
    _closing |= cut;
    if (cut || (_closing && _waiting.isEmpty()))
        finish();
}

void Link::take(qint64 most)
{
    if (!_reads)
        return;
    const auto self = share(this);
    const auto bytes = read(most);
    if (const auto heard = onBytes; heard && !bytes.isEmpty())
        heard(bytes);
}

void Link::pump()
{
    if (!_open || _silent)
        return;
    const auto self = share(this);
    // A limit of 10000 gives 200 bytes a pump; one of 10 would give 0, and the minimum of 1 keeps
    // things moving.
    const auto share = _bytesPerSecond > 0 ? std::max<qint64>(1, qint64(_bytesPerSecond * pumpMs / 1000)) : everything;
    flush(share);
    take(share);
    Schedule::instance().cancel(_nextPump);  // what came may have set the pace anew, and pumped already
    _nextPump = _open && _bytesPerSecond > 0 ? Schedule::instance().after(pumpMs, [this] { pump(); }) : 0;
}

}  // namespace aulivo::service
