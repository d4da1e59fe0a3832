#pragma once

#include "core/Utils.h"

namespace aulivo {

/// The application's own notifications: its life cycle, the processing overlay, and the way out of a room.
struct SeminarNotificationNames {
    static inline const InternedName nApplicationActivate =
        Utils::intern("SeminarNotificationNames.nApplicationActivate");
    static inline const InternedName nApplicationDeactivate =
        Utils::intern("SeminarNotificationNames.nApplicationDeactivate");
    static inline const InternedName nApplicationInvoke =
        Utils::intern("SeminarNotificationNames.nApplicationInvoke");  ///< for every invocation, before it is examined
    static inline const InternedName nApplicationResume =
        Utils::intern("SeminarNotificationNames.nApplicationResume");  ///< an invocation was refused
    static inline const InternedName nApplicationWillStart =
        Utils::intern("SeminarNotificationNames.nApplicationWillStart");  ///< an invocation was accepted
    static inline const InternedName nApplicationBackButtonClick =
        Utils::intern("SeminarNotificationNames.nApplicationBackButtonClick");
    static inline const InternedName nStageOrientationChangeToLandscape =
        Utils::intern("SeminarNotificationNames.nStageOrientationChangeToLandscape");
    static inline const InternedName nStageOrientationChangeToPortrait =
        Utils::intern("SeminarNotificationNames.nStageOrientationChangeToPortrait");
    static inline const InternedName nShowProcessingScreen =
        Utils::intern("SeminarNotificationNames.nShowProcessingScreen");  ///< with a ProcessingCauseType
    static inline const InternedName nHideProcessingScreen =
        Utils::intern("SeminarNotificationNames.nHideProcessingScreen");  ///< with a ProcessingCauseType
    static inline const InternedName nUpdateProcessingProgress =
        Utils::intern("SeminarNotificationNames.nUpdateProcessingProgress");  ///< with {infoLabel, progress}
    static inline const InternedName nSeminarStart = Utils::intern("SeminarNotificationNames.nSeminarStart");
    static inline const InternedName nSeminarIllegalStop =
        Utils::intern("SeminarNotificationNames.nSeminarIllegalStop");
    static inline const InternedName nExitFromLiveRoom =
        Utils::intern("SeminarNotificationNames.nExitFromLiveRoom");  ///< the user leaves, or the room must close
    static inline const InternedName nExitFromLiveRoomAfterSeminarEnds =
        Utils::intern("SeminarNotificationNames.nExitFromLiveRoomAfterSeminarEnds");  ///< the seminar has ended
};

}  // namespace aulivo
