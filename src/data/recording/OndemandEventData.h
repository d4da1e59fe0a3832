#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Base of every recorded event. Its time is put on the scale on which the recording is played.
class OndemandEventData : public Object {
public:
    explicit OndemandEventData(const Value& args);  ///< [event code, milliseconds as recorded, …]

    int eventType = 0;
    [[nodiscard]] int eventTime() const { return _eventTime; }
    void setEventTime(const Value& recordedMs);

private:
    int _eventTime = 0;
};

}  // namespace aulivo
