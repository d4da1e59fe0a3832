#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What the controls of a recording show has changed; their models tell what it is now.
class PlayerControllerComponentModelEvent final : public EventClass<PlayerControllerComponentModelEvent> {
public:
    static inline const QString DID_UPDATE_ONDEMAND_NAME = u"didUpdateOndemandName"_s;  ///< the value is the title
    static inline const QString DID_UPDATE_SCENE_DATA = u"didUpdateSceneData"_s;
    static inline const QString DID_UPDATE_CHAPTER_INFO_DATA = u"didUpdateChapterInfoData"_s;
    static inline const QString DID_UPDATE_CURRENT_TIME = u"didUpdateCurrentTime"_s;  ///< the value is the milliseconds
    static inline const QString DID_PLAY_ONDEMAND_DATA = u"didPlayOndemandData"_s;
    static inline const QString DID_PAUSE_ONDEMAND_DATA = u"didPauseOndemandData"_s;
    static inline const QString DID_SEEK_ONDEMAND_DATA = u"didSeekOndemandData"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
