#include "runtime/rtmp/IdleLimit.h"

#include "runtime/time/Clock.h"

namespace aulivo {

/// The next request may take longer to get there than the last one did.
bool IdleLimit::isSurelyOpenAfter(double idleMs) const
{
    return idleMs <= 0.8 * _keptMs;
}

void IdleLimit::leave(std::shared_ptr<SocketTransport> connection)
{
    if (_leftAtMs)
        return;
    _leftAtMs = clock::now();
    _left = std::move(connection);
    _left->onBytes = {};
    _left->onLost = {this, [this](const QString& /*reason*/) { _left.reset(); }};
    _left->onVanished = {this, [this] { _left.reset(); }};
}

/// Word of an end may wait behind what is underway, but comes before the answer to what was asked after it.
void IdleLimit::answered(double askedAtMs)
{
    if (_left)
        _keptMs = std::max(_keptMs, askedAtMs - *_leftAtMs);
}

}  // namespace aulivo
