#pragma once

#include "data/users/LiveChangeUserStatusOrderData.h"
#include "net/LiveServerConnectionManager.h"
#include "net/LiveSession.h"

namespace aulivo {

/// Has the center server switch a mode of the own user. Nobody waits for the answer.
inline void orderOwnStatus(const QString& method, bool mode)
{
    const LiveChangeUserStatusOrderData order(LiveSession::current()->myUser()->pid, mode);
    tellCenter(method, {order.toValue()});
}

}  // namespace aulivo
