#pragma once

namespace aulivo::service {

/// What servers of recordings do differently.
struct RecordingCustoms {
    bool countsAnewAfterRest = false;   ///< the client's buffer, and not on
    bool countsFromPlace = false;       ///< likewise, and not from the key frame where it has to begin
    bool beginsAtNextKeyFrame = false;  ///< and not at the last one before the place that is asked for
    double beginsAfterMs = 0;           ///< as from a disk that sleeps: it answers at once, but has nothing to send yet
    bool ignoresPing = false;           ///< as all that it doesn't know
};

}  // namespace aulivo::service
