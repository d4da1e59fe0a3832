/*
 * Builds the envelope from a received record; an empty "to" becomes TO_ALL, so everybody is
 * addressed.
 */
#include "data/BroadcastMessage.h"

#include "data/wire.h"

namespace aulivo {

BroadcastMessage BroadcastMessage::create(const Value& data)
{
    const QString to = wire::text(data["to"]);
    return {wire::text(data["method"]), data["result"], to.isEmpty() ? TO_ALL : to, wire::text(data["from"])};
}

}  // namespace aulivo
