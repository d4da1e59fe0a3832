#pragma once

#include "components/video/LiveUserSeatComponent.h"

namespace aulivo {

class UserListEvent;

/// The member of the audience who has the floor. When that is the own user, the own camera is seen.
class LiveSpeakerSeatComponent final : public LiveUserSeatComponent {
protected:
    void initialize() override;
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override;
    [[nodiscard]] bool enableShowVideo() const override;

private:
    void didAddSpeaker(UserListEvent& event);
    void showOwnCamera();
    void endOwnTurn(bool tells);

    bool _isSpeakingMyself = false;
};

}  // namespace aulivo
