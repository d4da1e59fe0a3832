#pragma once

#include <QRectF>
#include <QRgb>
#include <vector>

#include "ui/QZContainer.h"

/// What all seats have in common: the place of the picture in them, and their ground.
namespace aulivo::seatPicture {

inline const std::vector<QRgb> GROUND{0xC3D7FB, 0x97B7ED};  ///< from top to bottom

/// In the middle of the seat: 16:9 where it is flat, else 4:3. In between it is a little wider than the seat.
[[nodiscard]] inline QRectF box(double width, double height)
{
    const QSizeF size = height < width * 3 / 4 ? QSizeF(height / 9 * 16, height) : QSizeF(width, width / 4 * 3);
    return {{(width - size.width()) / 2, (height - size.height()) / 2}, size};
}

/// Where the picture, or what stands for it, has its place.
inline std::shared_ptr<QZContainer> addBox(QZContainer& seat)
{
    auto ground = make<QZContainer>();
    ground->containment = Containment::Uncontained;
    ground->setBackgroundColors(GROUND);
    ground->setBackgroundVisible(true);
    seat.addChild(ground);
    return ground;
}

}  // namespace aulivo::seatPicture
