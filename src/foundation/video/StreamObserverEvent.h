#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A stream that is being watched makes trouble, or has got over it. The value is the list of the stream's last times.
class StreamObserverEvent final : public EventClass<StreamObserverEvent> {
public:
    static inline const QString DID_DETECT_DELAY = u"didDetectDelay"_s;
    static inline const QString DID_DETECT_FAILED_START = u"didDetectFailedStart"_s;
    static inline const QString BUFFER_FULL = u"bufferFull"_s;  ///< for the first time

    StreamObserverEvent(const QString& type, QString streamName, const Value& times = Value::list())
        : EventClass(type, times), _streamName(std::move(streamName))
    {
    }

    [[nodiscard]] const QString& streamName() const { return _streamName; }

private:
    QString _streamName;
};

}  // namespace aulivo
