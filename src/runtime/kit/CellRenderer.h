#pragma once

#include "runtime/kit/Component.h"
#include "runtime/kit/ControlState.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// Shows one row of a list at a time, and another one when the first has been scrolled out of sight: `draw` must bring
/// everything in line with the present data and state.
class CellRenderer : public Component {
public:
    [[nodiscard]] const Value& data() const { return _data; }
    virtual void setData(const Value& data);  ///< missing: there is no row to show
    [[nodiscard]] const QString& state() const { return _state; }
    virtual void setState(const QString& state);  ///< a `ControlState`

private:
    Value _data;
    QString _state = ControlState::up;
};

}  // namespace aulivo
