#pragma once

#include <chrono>
#include <map>
#include <mutex>

#include "runtime/media/WorkThread.h"

struct pa_mainloop;
struct pa_mainloop_api;

namespace aulivo {

/// All sound passes this thread, what is played and what is heard, in the order in which it happens. It runs the loop
/// that libpulse needs, and between its turns the calls that others leave here. Nobody waits for it.
class SoundThread {
public:
    using Call = WorkThread::Job;

    SoundThread();
    ~SoundThread();  ///< makes the calls that have been left, but no delayed ones
    SoundThread(const SoundThread&) = delete;
    SoundThread& operator=(const SoundThread&) = delete;

    void run(Call call);

    // For calls on this thread
    void runLater(std::chrono::milliseconds delay, Call call);
    void reply(Call call) { _thread.reply(std::move(call)); }  ///< makes the call on the event thread
    [[nodiscard]] pa_mainloop_api& api();

private:
    using Clock = std::chrono::steady_clock;

    void work();
    void makeCalls();
    void makeDueCalls();
    [[nodiscard]] bool hasCalls() const;
    [[nodiscard]] int untilNextCall() const;

    struct Free {
        void operator()(pa_mainloop* loop) const;
    };
    std::unique_ptr<pa_mainloop, Free> _loop;
    mutable std::mutex _mutex;
    std::vector<Call> _calls;
    std::multimap<Clock::time_point, Call> _later;
    bool _isEnding = false;
    WorkThread _thread;  // last: it uses all the others from the start
};

}  // namespace aulivo
