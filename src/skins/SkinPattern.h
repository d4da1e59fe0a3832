#pragma once

#include <array>
#include <optional>

#include "skins/PictureFamily.h"

namespace aulivo {

/// Which look of which picture fills a slot of a skin.
struct SkinSlot {
    PictureLook look;
    bool ofSecond = false;  ///< of the skin's second picture
};

/// How a skin fills its eight slots: up, down, over, disabled, and the same for a selected control.
using SkinPattern = std::array<std::optional<SkinSlot>, 8>;

namespace patterns {

inline constexpr SkinSlot up{PictureLook::Up};
inline constexpr SkinSlot down{PictureLook::Down};
inline constexpr SkinSlot focus{PictureLook::Focus};
inline constexpr SkinSlot disabled{PictureLook::Disabled};
inline constexpr SkinSlot selected{PictureLook::Selected};
inline constexpr SkinSlot selectedDisabled{PictureLook::SelectedDisabled};

inline constexpr SkinPattern OneImage = {up};
inline constexpr SkinPattern DisabledImage = {disabled};
inline constexpr SkinPattern FourStates = {up, down, focus, disabled};
inline constexpr SkinPattern Button = {up, down, down, disabled};
inline constexpr SkinPattern PressButton = {up, down, down};
inline constexpr SkinPattern Mark = {up, down, down, disabled, selected, selected, selected, selected};
inline constexpr SkinPattern Answer = {up, selected, selected, disabled, selected, selected, selected, selected};
inline constexpr SkinPattern Tab = {up, down, up, up, selected, selected, selected, selected};
inline constexpr SkinPattern Choice = {up, up, up, up, selected, selected, selected, selected};

inline constexpr SkinPattern Switch = {up, up, up, disabled, selected, selected, selected, selectedDisabled};

// Of two pictures
inline constexpr SkinSlot otherUp{PictureLook::Up, true};
inline constexpr SkinSlot otherDown{PictureLook::Down, true};
inline constexpr SkinSlot otherDisabled{PictureLook::Disabled, true};
inline constexpr SkinSlot otherSelected{PictureLook::Selected, true};
inline constexpr SkinPattern TwoButtons = {up, down, down, disabled, otherUp, otherDown, otherDown, otherDisabled};
inline constexpr SkinPattern TabOfTwo = {up, down, up, up, otherSelected, otherSelected, otherSelected, otherSelected};

}  // namespace patterns
}  // namespace aulivo
