#pragma once

#include "runtime/time/Timer.h"

namespace aulivo {

/// The timer of what moves for ever, only to be looked at: it rests while nobody sees the client, and ticks at once
/// when somebody does again. What ends in a deed takes a Timer.
class Pulse final : public EventSource {
public:
    explicit Pulse(double periodMs) : _timer(make<Timer>(periodMs)) {}

    void start();
    void stop();
    [[nodiscard]] bool isRunning() const { return _isRunning; }  ///< also while it rests

protected:
    void initialize() override;

private:
    void followUser();

    std::shared_ptr<Timer> _timer;
    bool _isRunning = false;
};

}  // namespace aulivo
