#pragma once

#include "runtime/time/Timer.h"
#include "whiteboard/drawing/IWhitebordDataRender.h"

namespace aulivo {

/// A highlight that blinks around a place, from its first size on.
class BlinkerLayer final : public IWhitebordDataRender {
public:
    void setSize(double width, double height);
    void clear() override;

protected:
    void initialize() override;

private:
    void blink();

    std::shared_ptr<Timer> _timer = make<Timer>(500);
};

}  // namespace aulivo
