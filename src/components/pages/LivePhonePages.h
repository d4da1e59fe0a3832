#pragma once

#include "components/pages/LiveRoomPages.h"
#include "components/pages/PageRing.h"
#include "components/pages/VideoMode.h"

namespace aulivo {

/// On phones the room is a ring of pages, of which one fills the screen.
class LivePhonePages final : public LiveRoomPages {
public:
    LivePhonePages() : LiveRoomPages(Device::Phone) {}

    void setCoveredStrips(double top, double right) override { _ring->setCoveredStrips(top, right); }
    void setButtonColumn(QSizeF size) override { _people->setButtonColumn(size); }

protected:
    void initialize() override;
    void requestLayout(std::uint32_t request) override;
    void showLayout(int layout) override { _ring->show(layout); }

private:
    void addTextPages();

    std::shared_ptr<PageRing> _ring;
    std::shared_ptr<VideoMode> _people;
};

}  // namespace aulivo
