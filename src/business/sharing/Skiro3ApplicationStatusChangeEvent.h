#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The sharing tool has got further.
class Skiro3ApplicationStatusChangeEvent final : public EventClass<Skiro3ApplicationStatusChangeEvent> {
public:
    static inline const QString DID_CHANGE = u"didChange"_s;

    explicit Skiro3ApplicationStatusChangeEvent(const QString& status) : EventClass(DID_CHANGE, status) {}

    [[nodiscard]] QString status() const { return value().toText(); }  ///< a Skiro3Status
};

}  // namespace aulivo
