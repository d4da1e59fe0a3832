#pragma once

#include "runtime/kit/Skin.h"

namespace aulivo {

/// The field around a text input: a little larger than the size that the input asks for.
class TextInputSkin final : public Skin {
public:
    TextInputSkin()
    {
        widthOffset = 10;
        heightOffset = 2;
    }

    [[nodiscard]] QRectF layoutRect() const override { return {2, 2, drawnWidth() - 10, drawnHeight() - 2}; }

protected:
    void createStates() override;
};

}  // namespace aulivo
