#pragma once

namespace aulivo {

/// The screen of a room in which the user may speak.
class IVideoModeScreen {
public:
    virtual ~IVideoModeScreen() = default;

    virtual void changeVideoMode() = 0;  ///< brings the people's video into view
};

}  // namespace aulivo
