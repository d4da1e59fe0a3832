#pragma once

#include "ondemand/timeline/SceneCursor.h"
#include "ondemand/whiteboard/StoredWhiteboardComponentModel.h"

namespace aulivo {

class OndemandTimelineManager;
class OndemandTimelineManagerEvent;

/// The board of a recording: the page of the clock's time, with all that had been done to it by then. There is one for
/// a room: its end resets the clock and drops the recording.
class OndemandWhiteboardComponentModel final : public StoredWhiteboardComponentModel {
public:
    using StoredWhiteboardComponentModel::StoredWhiteboardComponentModel;

    void destroy() override;

protected:
    void initialize() override;

private:
    static constexpr int NO_PAGE = -1;

    void advance(OndemandTimelineManagerEvent& event);
    void beginAnew(OndemandTimelineManagerEvent& event);

    [[nodiscard]] static bool exists(int pageIndex);
    void checkPageChanges(int timeMs, int scene);
    void show(int pageIndex, int scene);
    void preload(int pageIndex) const;
    void replayPage(int timeMs, int scene, bool isSeek);
    void execute(const OndemandWhiteboardEventData& event);

    // The animation of a slide
    void executeSlide(const OndemandWhiteboardEventData& event);
    void didSeekSlide(double position);
    void didCreateSlide();
    void didStart(OndemandTimelineManagerEvent& event);
    void didPause(OndemandTimelineManagerEvent& event);
    [[nodiscard]] bool canPlaySlide() const;

    std::shared_ptr<OndemandTimelineManager> _clock;
    SceneCursor _pageChanges;
    int _pageIndex = NO_PAGE;
    SceneCursor _pageEvents;
    // They lie on the board, and what happens to them counts on whichever page it was
    OndemandRecordData<OndemandWhiteboardEventData> _pointers;
    SceneCursor _pointerEvents;
    std::optional<double> _waitingPosition;  // of a slide that isn't there yet
    int _pausedAt = 0;
};

}  // namespace aulivo
