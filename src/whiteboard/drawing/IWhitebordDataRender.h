#pragma once

#include <algorithm>
#include <cmath>

#include "runtime/display/Node.h"

namespace aulivo {

/// One thing that somebody drew on a page, or a part of it: a line, a shape, a text.
class IWhitebordDataRender : public Node {
public:
    virtual void clear() = 0;  ///< takes back what was drawn, not the place

    void fix()  ///< it has become part of a picture: what is drawn on it from now on isn't seen
    {
        _isFixed = true;
        contentChanged(QRectF());  // needs no copy of its own any more
    }
    [[nodiscard]] bool isFixed() const { return _isFixed; }

    [[nodiscard]] int steps() const { return _steps; }  ///< that it was drawn in: the more, the more there is to keep
    [[nodiscard]] double effort() const { return _effort; }  ///< of painting it; a short step of a thin line costs 1

protected:
    void addStep(QPointF step, double effortOfLength)
    {
        constexpr double acrossTheBoard = 655;  // no more of a step can be seen
        ++_steps;
        _effort += 1 + std::min(std::hypot(step.x(), step.y()), acrossTheBoard) * effortOfLength;
    }
    void takeEffortOf(const IWhitebordDataRender& other)
    {
        _steps = other._steps;
        _effort = other._effort;
    }

private:
    bool _isFixed = false;
    int _steps = 0;
    double _effort = 5;  // even a dot costs something
};

}  // namespace aulivo
