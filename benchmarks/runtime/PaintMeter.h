/*
 * Counts paint events and their pixels as an event filter, and passes the events on so that
 * painting goes ahead.
 */
#pragma once

#include <QPaintEvent>

namespace aulivo {

/// Sees what is painted.
class PaintMeter final : public QObject {
public:
    bool eventFilter(QObject* /*watched*/, QEvent* event) override
    {
        if (event->type() == QEvent::Paint) {
            // A region's rectangles don't overlap, so no pixel counts twice within one event.
            for (const QRect& rect : static_cast<QPaintEvent*>(event)->region())
                pixels += rect.width() * rect.height();
            ++paintings;
        }
        return false;
    }
    double paintings = 0;
    double pixels = 0;
};

}  // namespace aulivo
