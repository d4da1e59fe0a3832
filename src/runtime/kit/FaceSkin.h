#pragma once

#include "runtime/kit/Skin.h"

namespace aulivo {

/// The kit's own drawn skins: for controls that were given none, and the black button.
class FaceSkin final : public Skin {
public:
    enum class Look { Plain, RoundedBlack, Flat, Field, Tick, Dot, Track, Fill, Thumb };

    explicit FaceSkin(Look look) : _look(look) {}

    [[nodiscard]] QRectF layoutRect() const override;

protected:
    void createStates() override;

private:
    Look _look;
};

}  // namespace aulivo
