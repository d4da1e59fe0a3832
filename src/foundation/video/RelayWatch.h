#pragma once

#include "runtime/object/Callback.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class RtmpConnection;
class Transport;

/// Finds out when the relay's connection hangs. After the network was away, the relay's system may take another minute
/// to send on, while it hears every newcomer at once.
class RelayWatch final : public Object {
public:
    Callback<void()> onHanging;  ///< a new connection would do better

    void start() { _timer->start(); }

protected:
    void initialize() override;

private:
    void check();
    void ask(RtmpConnection& relay);
    void knock(const RtmpConnection& relay);

    std::shared_ptr<Timer> _timer = make<Timer>(1000);
    double _askedAtMs = 0;
    std::shared_ptr<Transport> _newcomer;  // while the relay leaves a question open
    double _knockedAtMs = 0;
    bool _isReachable = false;  // for the newcomer
};

}  // namespace aulivo
