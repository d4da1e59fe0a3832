#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The state of the seminar's external encoders has come.
class FMLEProxyEvent final : public EventClass<FMLEProxyEvent> {
public:
    static inline const QString DID_ACCEPT_FMLE_STATUS = u"didAcceptFMLEStatus"_s;

    explicit FMLEProxyEvent(const Value& fmleStatus) : EventClass(DID_ACCEPT_FMLE_STATUS, fmleStatus) {}

    [[nodiscard]] const Value& fmleStatus() const { return value(); }  ///< a list; missing when the server failed
};

}  // namespace aulivo
