#pragma once

namespace aulivo {

/// What the entry screen lets a live session do.
struct LiveCoreEnvironmentalVariables {
    bool enabledUploadStream = false;  ///< publish the own camera and microphone
    bool enabledPlayH264 = false;      ///< play an H.264 presenter directly rather than the transcoded stream
    bool smoothSwitchingVideo = true;  ///< change streams without a gap
};

}  // namespace aulivo
