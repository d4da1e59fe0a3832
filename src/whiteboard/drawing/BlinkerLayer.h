#pragma once

#include "runtime/time/Pulse.h"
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

    std::shared_ptr<Pulse> _timer = make<Pulse>(500);
};

}  // namespace aulivo
