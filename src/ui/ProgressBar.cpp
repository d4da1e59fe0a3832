/*
 * Draws a rounded bar, filled in proportion to the progress, under an outline of the full size.
 */
#include "ui/ProgressBar.h"

namespace aulivo {

void ProgressBar::setProgress(double progress)
{
    _progress = std::clamp(progress, LEAST, 1.0);
    invalidate();
}

void ProgressBar::draw()
{
    const double corner = height();
    graphics().clear();
    graphics().beginFill(_fill);
    // Progress 0.5 at width 200 gives a fill 100 wide.
    graphics().drawRoundRect(1, 1, width() * _progress, height() - 2, corner, corner);
    graphics().endFill();
    graphics().lineStyle(2, _border);
    graphics().drawRoundRect(0, 0, width(), height(), corner, corner);
}

}  // namespace aulivo
