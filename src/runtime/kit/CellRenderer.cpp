/*
 * Keeps a row's data and state, and marks the renderer for drawing.
 */
#include "runtime/kit/CellRenderer.h"

namespace aulivo {

void CellRenderer::setData(const Value& data)
{
    _data = data;
    // Not compared with the former data: setting the same item again redraws it.
    invalidate();
}

void CellRenderer::setState(const QString& state)
{
    if (state == _state)
        return;
    _state = state;
    invalidate(Mark::state);
}

}  // namespace aulivo
