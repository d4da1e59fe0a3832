#pragma once

#include "core/Utils.h"

namespace aulivo {

/// The application's own notifications.
struct SeminarNotificationNames {
private:
    static InternedName own(const QString& name) { return Utils::intern(u"SeminarNotificationNames."_s + name); }

public:
    // Its life
    static inline const InternedName nApplicationActivate = own("nApplicationActivate");
    static inline const InternedName nApplicationDeactivate = own("nApplicationDeactivate");
    static inline const InternedName nApplicationBackButtonClick = own("nApplicationBackButtonClick");

    // An invocation: "invoke" comes for every one, the others once it has been accepted or refused
    static inline const InternedName nApplicationInvoke = own("nApplicationInvoke");
    static inline const InternedName nApplicationWillStart = own("nApplicationWillStart");
    static inline const InternedName nApplicationResume = own("nApplicationResume");

    // The processing overlay
    static inline const InternedName nShowProcessingScreen = own("nShowProcessingScreen");  ///< a ProcessingCauseType
    static inline const InternedName nHideProcessingScreen = own("nHideProcessingScreen");  ///< a ProcessingCauseType
    static inline const InternedName nUpdateProcessingProgress =
        own("nUpdateProcessingProgress");  ///< with {infoLabel, progress}

    // The way out of a room: because the user leaves or the room must close, or because the seminar has ended
    static inline const InternedName nExitFromLiveRoom = own("nExitFromLiveRoom");
    static inline const InternedName nExitFromLiveRoomAfterSeminarEnds = own("nExitFromLiveRoomAfterSeminarEnds");

    // Nobody posts these yet
    static inline const InternedName nStageOrientationChangeToLandscape = own("nStageOrientationChangeToLandscape");
    static inline const InternedName nStageOrientationChangeToPortrait = own("nStageOrientationChangeToPortrait");
    static inline const InternedName nSeminarStart = own("nSeminarStart");
    static inline const InternedName nSeminarIllegalStop = own("nSeminarIllegalStop");
};

}  // namespace aulivo
