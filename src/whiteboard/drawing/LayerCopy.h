/*
 * Paints another layer through a shared pointer instead of holding marks of its own, and lets go
 * of it on clear().
 */
#pragma once

#include "runtime/display/Painter.h"
#include "whiteboard/drawing/IWhitebordDataRender.h"

namespace aulivo {

/// Shows on another page what a fixed layer shows on its own.
class LayerCopy final : public IWhitebordDataRender {
public:
    explicit LayerCopy(std::shared_ptr<IWhitebordDataRender> original) : _original(std::move(original))
    {
        // Makes the copy count as much as the original, which must not be null. The parameter is
        // already moved from, hence the member.
        takeEffortOf(*_original);
    }
    void clear() override
    {
        _original = nullptr;
        contentChanged();
    }

protected:
    void paintContent(QPainter& painter) const override
    {
        if (_original)
            Painter::paintAsContent(painter, *_original);
    }
    [[nodiscard]] QRectF contentBounds() const override
    {
        return _original ? _original->transform().mapRect(_original->bounds()) : QRectF();
    }

private:
    std::shared_ptr<IWhitebordDataRender> _original;
};

}  // namespace aulivo
