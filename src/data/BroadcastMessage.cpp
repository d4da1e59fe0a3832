#include "data/BroadcastMessage.h"

namespace aulivo {

BroadcastMessage BroadcastMessage::create(const Value& data)
{
    const auto text = [&](const char* key) { return data[key].isNothing() ? QString() : data[key].toText(); };
    const QString to = text("to");
    return {text("method"), data["result"], to.isEmpty() ? TO_ALL : to, text("from")};
}

}  // namespace aulivo
