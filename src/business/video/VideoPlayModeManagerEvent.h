#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The user has switched video or sound on or off; the value says which.
class VideoPlayModeManagerEvent final : public EventClass<VideoPlayModeManagerEvent> {
public:
    static inline const QString DID_UPDATE_APP_VIDEO_PLAY_MODE = u"didUpdateAppVideoPlayMode"_s;
    static inline const QString DID_UPDATE_APP_AUDIO_PLAY_MODE = u"didUpdateAppAudioPlayMode"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
