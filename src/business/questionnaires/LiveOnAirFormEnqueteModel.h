#pragma once

#include "business/LiveRoomModel.h"
#include "business/questionnaires/FormEnqueteData.h"

namespace aulivo {

class RemoteEvent;

/// Which questionnaire runs in the live seminar: the room's, so a status of the room changes it without a word here.
/// Dispatches FormEnqueteModelEvents when the presenter starts and stops one.
class LiveOnAirFormEnqueteModel final : public LiveRoomModel<LiveOnAirFormEnqueteModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    [[nodiscard]] static int currentId();
    [[nodiscard]] static bool isReceiving() { return currentId() > 0; }
    /// Of the one that runs already; none when there is none, or when it has been answered.
    [[nodiscard]] static std::shared_ptr<FormEnqueteData> getInitializeEnqueteStatus();
    /// Also for who leaves the room and comes back, until the presenter starts it anew.
    static void rememberAnswered(int id);

protected:
    void initialize() override;

private:
    void start(RemoteEvent& event);
    void stop();
};

}  // namespace aulivo
