#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The outcome of the login to a recording or a document. The value is what the gateway had to say, if anything.
class LoginOndemandEvent final : public EventClass<LoginOndemandEvent> {
public:
    static inline const QString DID_COMPLETE = u"didComplete"_s;
    static inline const QString DID_ERROR = u"didError"_s;

    enum Reason : int {
        NONE = 0,
        REASON_AMF_ERROR = -1,  ///< the value is the failure report
        REASON_INVALID_ONDEMAND_DEFINE = -2,
        REASON_TIME_OUT_ERROR = -3,
        REASON_INVALID_ONDEMAND_EMPTY_DATA = -21,
        REASON_INVALID_ONDEMAND_ERROR = -22,
        REASON_INVALID_ONDEMAND_INADEQUATE_DATA = -23,
    };

    explicit LoginOndemandEvent(const QString& type, Reason reason = NONE, const Value& detail = {})
        : EventClass(type, detail), _reason(reason)
    {
    }

    [[nodiscard]] int reason() const { return _reason; }
    [[nodiscard]] const Value& detail() const { return value(); }

private:
    Reason _reason;
};

}  // namespace aulivo
