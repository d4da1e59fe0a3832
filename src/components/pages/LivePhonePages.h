#pragma once

#include "components/pages/LiveRoomPages.h"
#include "components/pages/PageRing.h"

namespace aulivo {

class SwitchableContainer;

/// On phones the room is a ring of pages, of which one fills the screen.
class LivePhonePages final : public LiveRoomPages {
public:
    void enter() override;
    void setCoveredStrips(double top, double right) override;
    void changeVideoMode() override { _ring->show(_videoMode); }
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void requestLayout(std::uint32_t request) override;
    void movieStart() override;
    void movieTerminate() override;
    void removeLayoutManagerEvent() override;

private:
    using Page = PageRing::Page;

    Page addPage(const Page& page, int layout);
    void adjustLayout(int layout);  ///< to its page; without one to the video
    void setBeforeMovieLayout(const Page& page);
    [[nodiscard]] bool protectedSwipe() const;

    std::shared_ptr<PageRing> _ring;
    std::map<int, Page> _byLayout;
    std::vector<std::shared_ptr<SwitchableContainer>> _textViews;
    Page _videoMode;
    Page _sharingMode;
    Page _whiteboardMode;
    std::uint32_t _request = 0;

    // A movie or shared desktop brings its page into view, and the one before back when it is over
    Page _beforeMovie;
    Page _afterMovie;
    bool _didChangeForMovie = false;
};

}  // namespace aulivo
