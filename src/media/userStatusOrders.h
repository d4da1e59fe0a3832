#pragma once

#include "data/users/LiveChangeUserStatusOrderData.h"
#include "net/LiveServerConnectionManager.h"
#include "net/LiveSession.h"

/// Orders to the center server that mute or hide a participant. Nobody waits for the answer.
namespace aulivo::userStatusOrders {

using Order = LiveChangeUserStatusOrderData;

inline Order forMe(bool mode)
{
    return Order(LiveSession::current()->myUser()->pid, mode);
}

inline void changeMuteMode(const Order& order)
{
    tellCenter(u"changeMuteMode"_s, {order.toValue()});
}

inline void changeVideoOffMode(const Order& order)
{
    tellCenter(u"changeVideoOffMode"_s, {order.toValue()});
}

}  // namespace aulivo::userStatusOrders
