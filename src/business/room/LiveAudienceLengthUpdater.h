#pragma once

#include "business/LiveRoomModel.h"
#include "net/ConnectionProxy.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class PropertyChangeEvent;

/// Keeps the number of people in the audience up to date, while the room shows it. Hosts begin at once and ask twice as
/// often.
class LiveAudienceLengthUpdater final : public LiveRoomModel<LiveAudienceLengthUpdater> {
public:
    using LiveRoomModel::LiveRoomModel;

    std::uint32_t countIntervalSeconds = 5000;  ///< in milliseconds, for all its name; counts at the first start

    void destroy() override;

protected:
    void initialize() override;

private:
    void start();
    void stop();
    void ask();
    void take(const ConnectionProxy::Answer& answer);
    void onLogin(PropertyChangeEvent& event);
    void onShownOrHidden(PropertyChangeEvent& event);

    std::shared_ptr<Timer> _timer;
};

}  // namespace aulivo
