#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The layout in which the room is seen, and which kinds of video it has a place for. Tablets use the first three; on
/// phones each of the others, and the second, is a page. Dispatches LayoutPlayModeManagerEvents.
class LayoutPlayModeManager final : public Singleton<LayoutPlayModeManager, EventSource> {
public:
    enum Layout : int {
        DEFAULT_LAYOUT = 1,
        MAX_VIDEO_LAYOUT,
        MAX_WB_AND_SHARING_LAYOUT,
        MAX_WB_LAYOUT,  ///< movies play inside the board's view
        MAX_CHAT_LAYOUT,
        MAX_BANNER_LAYOUT,
        MAX_SHARING_LAYOUT,
        MAX_DESCRIPTION_LAYOUT,
    };

    using Singleton::Singleton;

    void init() { _currentLayout = DEFAULT_LAYOUT; }  ///< tells nobody

    [[nodiscard]] int currentLayout() const { return _currentLayout; }
    void setCurrentLayout(int layout);  ///< ignored unless it is one of the eight

    [[nodiscard]] bool isExistUserVideoView() const;
    [[nodiscard]] bool isExistSharingVideoView() const;
    [[nodiscard]] bool isExistMovieVideoView() const;

private:
    int _currentLayout = DEFAULT_LAYOUT;
};

}  // namespace aulivo
