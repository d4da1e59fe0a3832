#pragma once

#include "net/LiveServerConnectionManager.h"
#include "net/LiveSession.h"

namespace aulivo {

/// Has the center server switch a mode of the own user. Nobody waits for the answer.
inline void orderOwnStatus(const QString& method, bool mode)
{
    LiveServerConnectionManager::center()->calling(
        method, {Value::record({{u"pid"_s, LiveSession::current()->myUser()->pid}, {u"mode"_s, mode}})});
}

}  // namespace aulivo
