#pragma once

#include "runtime/media/WorkThread.h"
#include "runtime/object/Callback.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

/// Where still pictures are unpacked and shrunk, one after the other: a large one takes long, and much memory, and on a
/// slow processor any of them would hold up the sound.
class PictureThread final : public WorkThread {
public:
    /// Both the work and its answer are dropped once `wanted` has ended.
    template <class Result>
    static void run(const std::weak_ptr<void>& wanted, std::function<Result()> work,
                    const Callback<void(const Result&)>& done)
    {
        const auto thread = Singletons::get<PictureThread>([] { return std::make_shared<PictureThread>(); });
        thread->WorkThread::run([&thread = *thread, wanted, work = std::move(work), done] {
            if (wanted.expired())
                return;
            thread.reply([wanted, done, result = work()] {
                if (!wanted.expired())
                    done(result);
            });
        });
    }
};

}  // namespace aulivo
