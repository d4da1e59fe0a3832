/*
 * Scales the title down until it fits between the two limits, then centres it on the bar and
 * shifts it where it would cross one of them.
 */
#include "ui/fitTitle.h"

#include "ui/QZLabel.h"

namespace aulivo {

void fitTitle(QZLabel& title, const QRectF& bar, double from, double to)
{
    // A text of 200 in a room of 150 gets 0.75; the inner minimum of 1 keeps an empty text from
    // dividing by zero.
    const double scale = std::min(1.0, (to - from) / std::max(1.0, title.textWidth()));
    title.setScaleX(scale);
    title.setScaleY(scale);
    const double width = title.textWidth() * scale;
    title.setPosition(std::max(from, std::min(bar.center().x() - width / 2, to - width)),
                      bar.center().y() - title.textMiddle() * scale);
}

}  // namespace aulivo
