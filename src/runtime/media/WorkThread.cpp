/*
 * Runs jobs one after another on a thread of its own. run() queues them under the mutex, work()
 * takes each out and runs it with the mutex free, and reply() queues calls for the thread in which
 * the object was made.
 */
#include "runtime/media/WorkThread.h"

#include <unistd.h>

#include <tuple>

#include "runtime/object/UncaughtErrors.h"

namespace aulivo {
namespace {

/// It still gets a third of what each of the others takes: beside a busy program there are pictures, too.
void giveWay()
{
    constexpr int furtherBack = 5;
    std::ignore = ::nice(furtherBack);  // Linux counts it for each thread
}

}  // namespace

WorkThread::WorkThread(Manner manner)
    : _thread([this, manner] {
          if (manner == Manner::GivesWay)
              giveWay();
          work();
      })
{
}

WorkThread::~WorkThread()
{
    {
        const std::scoped_lock lock(_mutex);
        // Set under the lock, or the thread could miss the news between its check and its sleep.
        _isEnding = true;
        _jobs.clear();
    }
    _hasNews.notify_one();
    _thread.join();
}

void WorkThread::run(Job job)
{
    {
        const std::scoped_lock lock(_mutex);
        _jobs.push_back(std::move(job));
    }
    _hasNews.notify_one();
}

std::size_t WorkThread::waitingCount() const
{
    const std::scoped_lock lock(_mutex);
    return _jobs.size();
}

void WorkThread::reply(Job call)
{
    QMetaObject::invokeMethod(&_home, [call = std::move(call)] { UncaughtErrors::guard(call); }, Qt::QueuedConnection);
}

void WorkThread::work()
{
    for (;;) {
        Job job;
        {
            std::unique_lock lock(_mutex);
            _hasNews.wait(lock, [this] { return _isEnding || !_jobs.empty(); });
            if (_isEnding)
                return;
            job = std::move(_jobs.front());
            _jobs.pop_front();
        }
        try {
            job();
        } catch (...) {
            // The event thread throws it again inside the guard, and this thread goes on with the
            // next job.
            reply([error = std::current_exception()] { std::rethrow_exception(error); });
        }
    }
}

}  // namespace aulivo
