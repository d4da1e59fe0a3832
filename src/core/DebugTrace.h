#pragma once

#include <vector>

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The client's local debug log: lines go to the debug output of the device and, while `enabled`, to listeners.
/// Never hand it a login result or settings as they are: see `maskSecrets`.
class DebugTrace final : public Singleton<DebugTrace, EventSource> {
public:
    using Singleton::Singleton;

    [[nodiscard]] static bool enabled();
    static void setEnabled(bool enabled);

    /// "[LiveCore] connected": the reporting class first. Further values follow behind commas.
    static void sendLog(const QString& message, const std::vector<Value>& rest = {});
    static void sendDumpLog(const Value& object);

private:
    bool _enabled = false;
};

}  // namespace aulivo
