/*
 * The two combined states fall back to simpler ones, any other state straight to `up`.
 */
#include "runtime/kit/ControlState.h"

#include <QStringList>

namespace aulivo {

QStringList ControlState::standIns(const QString& state)
{
    if (state == disabledSelected)
        return {selected, disabled, up};
    if (state == downSelected)
        return {selected, up};
    return {up};
}

}  // namespace aulivo
