#pragma once

#include "data/recording/SpeedPlaybackData.h"
#include "ui/QZContainer.h"

namespace aulivo {

class OndemandPresenterSeatComponent;
class OndemandSharingSeatComponent;
class OndemandSpeakerSeatComponent;
class OndemandVideoDataManager;
class OndemandWhiteboardComponent;

/// What the room of a recording shows, and where. Brings movies into view while there are any. Phones and tablets have
/// one each.
class OndemandRoomPages : public QZContainer {
public:
    /// It is about to be seen, in the layout that the recording wants.
    virtual void enter(int playerLayout, bool isProtected) = 0;
    /// Before the clock's speed changes.
    void switchSpeedStream(const SpeedPlaybackData& current, const SpeedPlaybackData& next);
    /// Whether somebody within the presenter's seat has told an event.
    [[nodiscard]] bool isPresenterVideo(const std::shared_ptr<EventSource>& target) const;
    /// Where the room's buttons lie over the pages: strips at the top and at the right that texts keep clear of.
    virtual void setCoveredStrips(double /*top*/, double /*right*/) {}

    void destroy() override;

protected:
    void initialize() override;

    virtual void showMovie() = 0;  ///< also when another one follows
    virtual void leaveMovie() = 0;

    [[nodiscard]] bool hasSpeaker() const;

    std::shared_ptr<OndemandVideoDataManager> videoStatusManager;
    std::shared_ptr<OndemandPresenterSeatComponent> mainVideo;
    std::shared_ptr<OndemandSpeakerSeatComponent> subVideo;
    std::shared_ptr<OndemandSharingSeatComponent> sharingVideo;
    std::shared_ptr<OndemandWhiteboardComponent> whiteboard;
};

}  // namespace aulivo
