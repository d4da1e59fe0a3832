#pragma once

namespace aulivo {

/// The screen of a room whose pages lie side by side on phones.
class IVideoModeScreen {
public:
    virtual ~IVideoModeScreen() = default;

    virtual void changeVideoMode() = 0;  ///< brings the page with the people's video into view
};

}  // namespace aulivo
