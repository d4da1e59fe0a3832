#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What the user wants from the controls of a player.
class ControlPanelEvent final : public EventClass<ControlPanelEvent> {
public:
    static inline const QString DID_CLICK_CHAPTER_LIST_BUTTON = u"didClickChapterListButton"_s;
    static inline const QString WILL_HIDE_CHAPTER_LIST = u"willHideChapterList"_s;
    static inline const QString DID_CLICK_END_BUTTON = u"didClickEndButton"_s;
    /// The value is the speed that was chosen.
    static inline const QString DID_CLICK_SPEED_BUTTON =
        u"quazel.mobile.seminar.events.SpeedPlaybackButtonClickEvent.CLICK"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
