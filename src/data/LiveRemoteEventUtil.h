#pragma once

#include <QString>
#include <cstdint>

/// Which remote events wait for the picture that goes with them: the audience sees the presenter's and the speaker's
/// streams later than the servers' messages arrive.
namespace aulivo::LiveRemoteEventUtil {

enum DelayClass : std::uint32_t {
    TYPE_NON_DELAY = 1,               ///< goes at once
    TYPE_DELAY_ADJUST_PRESENTER = 2,  ///< waits for the presenter's stream
    TYPE_DELAY_ADJUST_FLEXIBLE =
        3,                        ///< waits for the speaker's stream if it is about the speaker, else the presenter's
    TYPE_ARGUMENT_OPT_DELAY = 4,  ///< goes at once for the own user, else waits for the presenter's stream
};

/// The tag of a waiting event, by which it can be released early.
enum DelayType : int {
    DELAY_TYPE_PRESENTER = 1,
    DELAY_TYPE_SPEAKER = 2,
};

/// As "data/RemoteMessages.inc" says. Throws Error for a type that it lacks.
[[nodiscard]] DelayClass delayClassOf(const QString& remoteEventType);

/// Whether two events tell of the same thing, so that the earlier one must not come last. Some tell of one user only.
[[nodiscard]] bool tellOfTheSame(const QString& type, const QString& otherType, bool isSameUser);

}  // namespace aulivo::LiveRemoteEventUtil
