#pragma once

#include "runtime/platform/XLine.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// An X server lets the screen go dark when nobody types for a while, and counts how long that is: screen savers and
/// power managers go by it. At the latest it does so again once we are gone.
class XKeepAwake final {
public:
    explicit XKeepAwake(const QByteArray& display);

    void begin();
    void end();

private:
    void start();
    void countAnew();
    void suspend(bool suspended);

    XLine _line;
    std::shared_ptr<Timer> _timer;
    bool _isWanted = false;
    bool _isOffered = false;  // or the server hasn't told yet
};

}  // namespace aulivo
