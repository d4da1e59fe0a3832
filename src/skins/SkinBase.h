#pragma once

#include "runtime/kit/Skin.h"
#include "skins/SkinClassSet.h"

namespace aulivo {

/// Dresses one control in a set of pictures, and makes itself as large as the device wants it.
class SkinBase : public Skin {
public:
    explicit SkinBase(SkinClassSet skinClassSet, bool needOptimizeSize = true)
        : skinClass(std::move(skinClassSet)), needOptimize(needOptimizeSize)
    {
    }

    SkinClassSet skinClass;  ///< read once, when the states are filled
    bool needOptimize;       ///< off: its owner sizes it; it begins at its design size

protected:
    void initialize() override;
    void createStates() override;
};

}  // namespace aulivo
