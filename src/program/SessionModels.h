/*
 * Declares the link between the live session and its models; it has no fields, so replacing the
 * current object loses no values.
 */
#pragma once

#include "foundation/LiveModels.h"

namespace aulivo {

/// Hands what the live session tells its models to those that exist.
class SessionModels final : public LiveModels {
public:
    // Has to run before the session asks for its current models; the constructor of Services sees
    // to that.
    static void provide();

    void start(Model model) override;
    void setProhibitChatList(const std::shared_ptr<ProhibitChatListData>& list) override;
    void setChatStatus(bool permitted, bool isClosed) override;
    void setLayout(std::uint32_t layout) override;
    void setElapsedTime(double ms) override;
    void setMovie(const std::shared_ptr<MoviePlayData>& movie) override;
    void setPresenterAvatar(const std::shared_ptr<VideoAvatarData>& avatar) override;
    void setDesktopSharing(const std::shared_ptr<DesktopSharingStatusData>& status) override;
    void setWhiteboardId(const Value& id) override;

private:
    // Reached through start() with Model::OfEveryJoin.
    void startModelsOfEveryJoin();
    // Set as a listener by startModelsOfEveryJoin(), so it isn't called before that.
    void onRandomPlayAdded();
};

}  // namespace aulivo
