#pragma once

#include "components/pages/OndemandRoomPages.h"
#include "components/pages/PageRing.h"

namespace aulivo {

class SwitchableContainer;

/// On phones the room is a ring of pages, of which one fills the screen.
class OndemandPhonePages final : public OndemandRoomPages {
public:
    void enter(int playerLayout, bool isProtected) override;
    void setCoveredStrips(double top, double right) override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void showMovie() override;
    void leaveMovie() override;

private:
    void addTextPages();
    void didUpdateSharing();

    std::shared_ptr<PageRing> _ring;
    PageRing::Page _videoMode;
    PageRing::Page _sharingMode;
    PageRing::Page _whiteboardMode;
    std::vector<std::shared_ptr<SwitchableContainer>> _textViews;
    PageRing::Page _beforeMovie;  // the one that a movie has replaced
};

}  // namespace aulivo
