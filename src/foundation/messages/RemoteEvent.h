#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something that a server told this client during a live seminar: a call, the answer to one of ours, or a broadcast.
/// Comes from the LiveRemoteEventDispatcher. "data/RemoteMessages.inc" says what its value is read from.
class RemoteEvent final : public EventClass<RemoteEvent> {
public:
    using EventClass::EventClass;

    template <class T>
    [[nodiscard]] std::shared_ptr<T> record() const  ///< none when the value is anything else
    {
        return value().toObject<T>();
    }

    // One type for each line of the table
#define AULIVO_MESSAGE(name, type, ...) static inline const QString name = u##type##_s;
#define AULIVO_EVENT(name, type, ...) static inline const QString name = u##type##_s;
#include "data/RemoteMessages.inc"
};

}  // namespace aulivo
