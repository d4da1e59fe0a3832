#pragma once

#include <QTimer>

#include "support/ManualTime.h"

namespace aulivo::testing {

/// Time that flies: a second lasts a few hundredths of one while events are handled. On a busy machine it goes slower,
/// so nothing is late that only had too little to work with.
class QuickTime {
public:
    QuickTime()
    {
        constexpr double msEachTime = 20;
        QObject::connect(&_timer, &QTimer::timeout, &_timer, [this] { _time.advance(msEachTime); });
        _timer.start(1);
    }

    void sleep(double ms) { _time.sleep(ms); }  ///< as the whole device does

private:
    ManualTime _time;
    QTimer _timer;
};

}  // namespace aulivo::testing
