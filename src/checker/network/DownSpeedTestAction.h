#pragma once

#include "checker/network/ServerTestAction.h"

namespace aulivo {

class SharedObject;

/// Measures how fast data comes from the media server that was chosen: a shared object of known size.
class DownSpeedTestAction final : public ServerTestAction {
public:
    static constexpr int LOAD_TIME_OUT = 5000;  ///< milliseconds
    static constexpr int MAX_CHECK_DURATION_SEC = (LOAD_TIME_OUT + CONNECT_TIMEOUT_MSEC) / 1000;

    void run();
    void destroy() override;

protected:
    void initialize() override;

private:
    void connected() override;
    void connectionFailed() override;
    void report(int rank, const QStringList& lines) override;
    void loaded();
    void loadTimedOut();

    [[nodiscard]] static int rankOf(double kbitPerSecond);
    [[nodiscard]] static QString textOf(double kbitPerSecond);

    std::shared_ptr<SharedObject> _so;  // while it is loaded
    std::shared_ptr<Timer> _timeoutTimer = make<Timer>(LOAD_TIME_OUT, 1);
    std::int64_t _startTime = 0;
};

}  // namespace aulivo
