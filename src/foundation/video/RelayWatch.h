#pragma once

#include "runtime/object/Callback.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class RtmpConnection;
class Transport;

/// Replaces the relay's connection when it hangs. After the network was away, the relay's system may take another
/// minute to send on, while it hears every newcomer at once.
class RelayWatch final : public Object {
public:
    Callback<void()> onFailed;  ///< the relay can be reached, and yet there is no new connection

    void start() { _timer->start(); }

protected:
    void initialize() override;

private:
    void check();
    [[nodiscard]] bool isHanging();
    void ask(RtmpConnection& relay);
    void knock();
    void replace();
    void didReplace();
    void didNotReplace();

    std::shared_ptr<Timer> _timer = make<Timer>(1000);
    QString _uri;  // of the relay when it was asked last
    double _askedAtMs = 0;
    std::shared_ptr<Transport> _newcomer;  // while the relay hangs
    double _knockedAtMs = 0;
    bool _isReachable = false;  // for the newcomer
    int _failures = 0;          // to replace it, in a row
    double _replacedAtMs = -1e6;
};

}  // namespace aulivo
