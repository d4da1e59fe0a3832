/*
 * Runs the libpulse main loop on a thread of its own and makes queued calls between its turns.
 * run() may be used from other threads, as it queues under the mutex and then wakes the loop; the
 * delayed calls have no lock and belong to the sound thread alone.
 */
#include "runtime/media/sound/SoundThread.h"

#include <pulse/mainloop.h>
#include <signal.h>

namespace aulivo {

SoundThread::SoundThread() : _loop(pa_mainloop_new())
{
    _thread.run([this] { work(); });
}

SoundThread::~SoundThread()
{
    // Ending is a call like the others: the flag is only touched on the sound thread, and what was
    // queued before is still made.
    run([this] { _isEnding = true; });
}

void SoundThread::Free::operator()(pa_mainloop* loop) const
{
    pa_mainloop_free(loop);
}

void SoundThread::run(Call call)
{
    {
        const std::scoped_lock lock(_mutex);
        _calls.push_back(std::move(call));
    }
    pa_mainloop_wakeup(_loop.get());
}

void SoundThread::runLater(std::chrono::milliseconds delay, Call call)
{
    _later.emplace(Clock::now() + delay, std::move(call));
}

pa_mainloop_api& SoundThread::api()
{
    return *pa_mainloop_get_api(_loop.get());
}

void SoundThread::work()
{
    sigset_t signals;  // of a server that ends while we write to it
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);

    while (!_isEnding) {
        pa_mainloop_prepare(_loop.get(), untilNextCall());
        if (hasCalls())  // which may have come before the loop could be woken
            pa_mainloop_wakeup(_loop.get());
        pa_mainloop_poll(_loop.get());
        pa_mainloop_dispatch(_loop.get());
        makeDueCalls();
        makeCalls();
    }
}

void SoundThread::makeCalls()
{
    std::vector<Call> calls;
    {
        const std::scoped_lock lock(_mutex);
        // Taking the whole queue frees the mutex before the calls are made, so a call may use
        // run() itself; what it adds waits for the next turn.
        calls.swap(_calls);
    }
    for (const Call& call : calls)
        call();
}

void SoundThread::makeDueCalls()
{
    const auto now = Clock::now();
    while (!_later.empty() && _later.begin()->first <= now)
        _later.extract(_later.begin()).mapped()();
}

bool SoundThread::hasCalls() const
{
    const std::scoped_lock lock(_mutex);
    return !_calls.empty();
}

/// In microseconds; -1 when there is none.
int SoundThread::untilNextCall() const
{
    if (_later.empty())
        return -1;
    // Rounded up, or the loop could wake just before the call is due: 1.5 microseconds become 2.
    const auto wait = std::chrono::ceil<std::chrono::microseconds>(_later.begin()->first - Clock::now());
    // A call that is overdue gives 0, so the loop doesn't wait, and never a negative number, which
    // would mean waiting without end.
    return static_cast<int>(std::max<std::chrono::microseconds::rep>(wait.count(), 0));
}

}  // namespace aulivo
