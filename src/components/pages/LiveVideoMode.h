#pragma once

#include "components/layout/ModeChangeableBaseMode.h"

namespace aulivo {

class LivePresenterSeatComponent;
class LiveSpeakerSeatComponent;

/// The presenter, and beside it the speaker while there is one.
class LiveVideoMode final : public ModeChangeableBaseMode {
public:
    void activate() override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<LivePresenterSeatComponent> _mainVideo;
    std::shared_ptr<LiveSpeakerSeatComponent> _subVideo;
};

}  // namespace aulivo
