#pragma once

#include "components/pages/RoomPages.h"
#include "data/recording/SpeedPlaybackData.h"

namespace aulivo {

class OndemandPresenterSeatComponent;
class OndemandSharingSeatComponent;
class OndemandSpeakerSeatComponent;
class OndemandVideoDataManager;
class OndemandWhiteboardComponent;

/// What the room of a recording shows. Brings movies into view while there are any. Phones and tablets have one each.
class OndemandRoomPages : public RoomPages {
public:
    /// It is about to be seen, in the layout that the recording wants.
    virtual void enter(int playerLayout, bool isProtected) = 0;
    /// Before the clock's speed changes.
    void switchSpeedStream(const SpeedPlaybackData& current, const SpeedPlaybackData& next);
    /// Whether somebody within the presenter's seat has told an event.
    [[nodiscard]] bool isPresenterVideo(const std::shared_ptr<EventSource>& target) const;

protected:
    using RoomPages::RoomPages;

    void initialize() override;

    [[nodiscard]] bool hasSpeaker() const;

    std::shared_ptr<OndemandVideoDataManager> videoStatusManager;
    std::shared_ptr<OndemandPresenterSeatComponent> mainVideo;
    std::shared_ptr<OndemandSpeakerSeatComponent> subVideo;
    std::shared_ptr<OndemandSharingSeatComponent> sharingVideo;
    std::shared_ptr<OndemandWhiteboardComponent> whiteboard;
};

}  // namespace aulivo
