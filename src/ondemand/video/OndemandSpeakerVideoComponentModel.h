/*
 * Adds to the inherited playback only what differs for the speaker: the events followed, the user
 * shown and the position.
 */
#pragma once

#include "ondemand/video/OndemandVideoComponentModel.h"

namespace aulivo {

/// The speaker of a recording.
class OndemandSpeakerVideoComponentModel final : public OndemandVideoComponentModel {
public:
    OndemandSpeakerVideoComponentModel();

protected:
    void initialize() override;
    void didUpdateStream() override;
    [[nodiscard]] double getCurrentNetStreamTime(int clockTimeMs) const override;
};

}  // namespace aulivo
