#pragma once

#include "business/LiveRoomModel.h"

namespace aulivo {

class CountTimer;
class LiveRoomDataPropertyChangeEvent;

/// How long the seminar has run. The center server sets it; while the presenter is on air it goes on by itself.
/// Dispatches LiveElapsedTimeManagerEvents.
class LiveElapsedTimeManager final : public LiveRoomModel<LiveElapsedTimeManager> {
public:
    using LiveRoomModel::LiveRoomModel;

    double timeMiliseconds = 0;

    void destroy() override;

protected:
    void initialize() override;

private:
    void onLogin(LiveRoomDataPropertyChangeEvent& event);
    void onPublishing();
    void count();

    std::shared_ptr<CountTimer> _timer;
};

}  // namespace aulivo
