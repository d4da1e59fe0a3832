#pragma once

#include <algorithm>
#include <cmath>

#include "runtime/display/Node.h"

namespace aulivo {

/// One thing that somebody drew on a page: a line, a shape, a text.
class IWhitebordDataRender : public Node {
public:
    virtual void clear() = 0;  ///< takes back what was drawn, not the place

    /// Of all its lines, in units of the board: how much there is to paint.
    [[nodiscard]] double length() const { return _length; }
    /// From now on it counts in the length of all that is on a page; none: it has left its page.
    void countIn(std::shared_ptr<double> lengthOfPage)
    {
        if (_lengthOfPage)
            *_lengthOfPage -= _length;
        _lengthOfPage = std::move(lengthOfPage);
        if (_lengthOfPage)
            *_lengthOfPage += _length;
    }

protected:
    void lengthen(QPointF step)
    {
        constexpr double acrossTheBoard = 655;  // no more of a step can be seen
        const double length = std::clamp(std::hypot(step.x(), step.y()), 1.0, acrossTheBoard);
        _length += length;
        if (_lengthOfPage)
            *_lengthOfPage += length;
    }

private:
    std::shared_ptr<double> _lengthOfPage;
    double _length = 2;  // even a dot costs something
};

}  // namespace aulivo
