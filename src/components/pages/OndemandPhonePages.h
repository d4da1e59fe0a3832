#pragma once

#include "components/pages/OndemandRoomPages.h"
#include "components/pages/PageRing.h"

namespace aulivo {

/// On phones the room is a ring of pages, of which one fills the screen.
class OndemandPhonePages final : public OndemandRoomPages {
public:
    OndemandPhonePages() : OndemandRoomPages(Device::Phone) {}

    void enter(int playerLayout, bool isProtected) override;
    void setCoveredStrips(double top, double right) override { _ring->setCoveredStrips(top, right); }

protected:
    void initialize() override;
    void showLayout(int layout) override { _ring->show(layout); }

private:
    void addTextPages();
    void didUpdateSharing();

    std::shared_ptr<PageRing> _ring;
};

}  // namespace aulivo
