#pragma once

#include <QHash>

#include "runtime/kit/ControlState.h"
#include "runtime/text/TextFormat.h"

namespace aulivo {

/// How a control's text looks in each of its states.
class StateFormats {
public:
    void set(const TextFormat& format) { _formats = {{ControlState::up, format}}; }  ///< for every state
    void set(const TextFormat& format, const QString& state) { _formats.insert(state, format); }
    [[nodiscard]] TextFormat of(const QString& state) const
    {
        for (const QString& known : QStringList{state} + ControlState::standIns(state)) {
            if (_formats.contains(known))
                return _formats.value(known);
        }
        return {};
    }

private:
    QHash<QString, TextFormat> _formats;
};

}  // namespace aulivo
