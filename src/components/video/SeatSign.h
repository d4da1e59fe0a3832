#pragma once

#include "skins/SkinClassSet.h"
#include "ui/QZContainer.h"

namespace aulivo {

class SkinnableComponent;

/// Lies over a seat in place of the picture, with a sign that says why there is none.
class SeatSign : public QZContainer {
public:
    struct Look {
        SkinClassSet sign;
        double share;         ///< of the picture's place, at most
        bool stands = false;  ///< on the lower edge; else it is in the middle
    };

    explicit SeatSign(Look look) : _look(std::move(look)) {}

    void layout() override;

protected:
    void initialize() override;

private:
    Look _look;
    std::shared_ptr<QZContainer> _box;
    std::shared_ptr<SkinnableComponent> _sign;
    QSizeF _naturalSize;
};

}  // namespace aulivo
