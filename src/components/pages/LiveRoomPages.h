#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class LiveRoomDataPropertyChangeEvent;

/// What the live room shows, and where. Follows the presenter's wishes, and brings movies and shared desktops into view
/// while there are any. Phones and tablets have one each.
class LiveRoomPages : public QZContainer {
public:
    virtual void enter();  ///< it is about to be seen, and follows the seminar from now on
    void stopFollowing();  ///< the seminar ends: what is seen stays as it is
    /// Where the room's buttons lie over the pages: strips at the top and at the right that texts keep clear of.
    virtual void setCoveredStrips(double /*top*/, double /*right*/) {}
    virtual void changeVideoMode() {}  ///< brings the people's video into view, where it has a page of its own

    void destroy() override;

protected:
    void initialize() override;

    virtual void requestLayout(std::uint32_t request) = 0;  ///< a LiveLayoutRequestType
    virtual void movieStart() = 0;                          ///< or a desktop; also when one goes on
    virtual void movieTerminate() = 0;
    virtual void removeLayoutManagerEvent() = 0;

    [[nodiscard]] static bool isMovieThere();
    [[nodiscard]] static bool isDesktopShared();

private:
    void onRequest(LiveRoomDataPropertyChangeEvent& event);
    void onSharing();
};

}  // namespace aulivo
