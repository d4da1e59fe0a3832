#pragma once

#include "components/pages/LiveRoomPages.h"

namespace aulivo {

class Bitmap;
class LiveBannerComponent;
class LivePresenterSeatComponent;
class LiveSharingSeatComponent;
class LiveSpeakerSeatComponent;
class LiveSwitchableComponent;
class LiveWhiteboardComponent;

/// On tablets everything is seen at once, in one of three layouts: the people in a column beside the board, the people
/// alone, or the board alone. A shared desktop takes the board's place.
class LiveSuiteMode final : public LiveRoomPages {
public:
    [[nodiscard]] static double videoWidth();
    [[nodiscard]] static double videoHeight();
    [[nodiscard]] static double bannerHeight();

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void requestLayout(std::uint32_t request) override;
    void movieStart() override;
    void movieTerminate() override;
    void removeLayoutManagerEvent() override;

private:
    struct Places;

    void addViews();
    void followLayout();
    void rememberLayout();
    void arrange(bool animated);
    void updateVisibilities();
    [[nodiscard]] Places places() const;

    std::shared_ptr<Bitmap> _background;
    std::shared_ptr<LiveWhiteboardComponent> _whiteboard;
    std::shared_ptr<LiveSwitchableComponent> _switchableArea;
    std::shared_ptr<LiveBannerComponent> _banner;
    std::shared_ptr<LivePresenterSeatComponent> _mainVideo;
    std::shared_ptr<LiveSpeakerSeatComponent> _subVideo;
    std::shared_ptr<LiveSharingSeatComponent> _sharingVideo;

    // A movie or shared desktop that is out of view changes the layout, and back when it is over
    int _beforeMovieLayout = 0;
    bool _didChangeLayoutForMovie = false;
};

}  // namespace aulivo
