#pragma once

#include "whiteboard/drawing/IWhitebordDataRender.h"

namespace aulivo {

/// What an author draws with: makes one thing, point by point.
class AbstractWhitebordTool : public Object {
public:
    [[nodiscard]] virtual std::shared_ptr<IWhitebordDataRender> getLayer() const = 0;  ///< on which it draws
    virtual void setInitialPoint(QPointF point) = 0;
    virtual void setCurrentPoint(QPointF point) = 0;
};

}  // namespace aulivo
