#pragma once

#include <optional>

#include "runtime/time/Timer.h"

namespace aulivo {

class OndemandTimelineManager;

/// Keeps the streams of a recording and its clock together. Streams that were left behind are sent after the clock.
/// When the network has failed, the clock waits: a stream has nothing left to play, nothing more comes, and the server
/// doesn't answer either. While it does, a stream may be silent as long as it likes.
class OndemandStreamKeeper final : public Object {
public:
    ~OndemandStreamKeeper() override;

protected:
    void initialize() override;

private:
    /// To the server, whether it is still there.
    struct Question {
        double askedAtMs;
        bool isAnswered = false;
    };

    void look();
    void watchServer(bool isSilent);
    void forget();
    void ask();
    void answered();

    std::shared_ptr<OndemandTimelineManager> _clock;
    std::shared_ptr<Timer> _timer = make<Timer>(250);
    std::optional<Question> _question;  // while nothing comes for a stream
    std::optional<int> _stoppedAt;      // the clock's time when a picture stopped
    bool _isAnswering = false;          // some servers never do
};

}  // namespace aulivo
