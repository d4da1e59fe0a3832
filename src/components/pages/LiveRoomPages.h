#pragma once

#include "components/pages/RoomPages.h"

namespace aulivo {

class LiveRoomDataPropertyChangeEvent;

/// What the live room shows. Follows the presenter's wishes, and brings movies and shared desktops into view while
/// there are any. Phones and tablets have one each.
class LiveRoomPages : public RoomPages {
public:
    void enter();            ///< it is about to be seen, and follows the seminar from now on
    void stopFollowing();    ///< the seminar ends: what is seen stays as it is
    void changeVideoMode();  ///< brings the people's video into view, for who is about to speak

    virtual void setButtonColumn(QSizeF /*size*/) {}  ///< at the top right; names on pictures keep clear of it

protected:
    using RoomPages::RoomPages;

    virtual void requestLayout(std::uint32_t request) = 0;  ///< a LiveLayoutRequestType: chooses its place
    virtual void removeLayoutManagerEvent() {}

    [[nodiscard]] static bool isDesktopShared();
    [[nodiscard]] static bool isHeld();  ///< by the hosts, who let nobody turn elsewhere

private:
    void onRequest(LiveRoomDataPropertyChangeEvent& event);
    void onSharing();
    void onMovie();
    void bringIntoView();  ///< all that plays
    void end(Show show);

    bool _didMoviePlay = false;
};

}  // namespace aulivo
