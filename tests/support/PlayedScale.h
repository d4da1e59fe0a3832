#pragma once

namespace aulivo::testing {

/// While it lives, the desktop shows all windows larger, as its user wants it.
class PlayedScale {
public:
    explicit PlayedScale(double scale);
    ~PlayedScale();
    PlayedScale(const PlayedScale&) = delete;
    PlayedScale& operator=(const PlayedScale&) = delete;
};

}  // namespace aulivo::testing
