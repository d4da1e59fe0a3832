#pragma once

#include "data/LiveRemoteRoomStatusData.h"

namespace aulivo {

class LiveCore;
class PropertyChangeEvent;
class RemoteEvent;

/// Keeps the data of the joined room, and the models that need it, as the servers say. Passes on to the listeners of
/// the LiveCore what concerns them.
class LiveRoomUpdater final : public Object {
public:
    explicit LiveRoomUpdater(LiveCore& core) : _core(core) {}

protected:
    void initialize() override;

private:
    void followSeminar();
    void followPresenter();
    void followCounts();
    void followModels();
    void passOnRoomChanges();

    void onChangeRoomStatus(RemoteEvent& event);
    [[nodiscard]] bool setsAssignedInterface(const LiveRemoteRoomStatusData& status) const;
    void joinMovie(const MoviePlayData& movie);
    void changeMovieStatus(RemoteEvent& event);
    void onDidChangeAssignedInterface(PropertyChangeEvent& event);
    void onDidChangeRole();
    void onDidDisconnectSeminar();

    LiveCore& _core;
    std::shared_ptr<LiveRemoteRoomStatusData> _currentStatus;  // none before the first one of this seminar
};

}  // namespace aulivo
