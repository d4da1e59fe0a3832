#pragma once

#include <QObject>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace aulivo {

/// Work that must not hold up the event thread, done in order on a thread of its own. Owned by the event thread.
class WorkThread {
public:
    using Job = std::function<void()>;

    enum class Manner {
        Usual,
        GivesWay,  ///< to all that others want from the processor at the same time
    };

    explicit WorkThread(Manner manner = Manner::Usual);
    ~WorkThread();  ///< waits for the job under way and drops the others
    WorkThread(const WorkThread&) = delete;
    WorkThread& operator=(const WorkThread&) = delete;

    void run(Job job);
    [[nodiscard]] std::size_t waitingCount() const;

    /// For jobs: brings a call back to the event thread. Calls that come after this object's end are dropped.
    void reply(Job call);

private:
    void work();

    mutable std::mutex _mutex;
    std::condition_variable _hasNews;
    std::deque<Job> _jobs;
    bool _isEnding = false;
    QObject _home;        // receives the calls for the event thread
    std::thread _thread;  // last: it uses all the others from the start
};

}  // namespace aulivo
