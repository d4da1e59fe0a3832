#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What a live stream of several bitrates tells of its changes.
class DynamicStreamEvent final : public EventClass<DynamicStreamEvent> {
public:
    static inline const QString DID_SWITCH_UP = u"didSwitchUp"_s;
    static inline const QString DID_SWITCH_DOWN = u"didSwitchDown"_s;
    static inline const QString DID_ERROR_TO_PLAY_INVALID_PLAYLIST = u"didErrorToPlayInvalidPlaylist"_s;  ///< empty

    using EventClass::EventClass;
};

}  // namespace aulivo
