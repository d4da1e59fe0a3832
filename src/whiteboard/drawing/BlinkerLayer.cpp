/*
 * Draws a yellow box that shines through and toggles its visibility at each tick of a timer, which
 * setSize() starts.
 */
#include "whiteboard/drawing/BlinkerLayer.h"

namespace aulivo {

void BlinkerLayer::initialize()
{
    _timer->addEventListener(Timer::timer, {this, &BlinkerLayer::blink});
}

void BlinkerLayer::setSize(double width, double height)
{
    constexpr double margin = 10;
    clear();
    graphics().lineStyle(1, 0x000000);
    graphics().beginFill(0xFFFF00, 0.7);
    // For 100 by 50 the box measures 120 by 70 and begins at -10, -10.
    graphics().drawRoundRect(-margin, -margin, width + 2 * margin, height + 2 * margin, 10, 10);
    _timer->start();
}

void BlinkerLayer::clear()
{
    graphics().clear();
}

void BlinkerLayer::blink()
{
    setVisible(!isVisible());
}

}  // namespace aulivo
