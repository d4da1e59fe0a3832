/*
 * Tells listeners how far the switch to another presenter's picture has come, with the pid of that
 * presenter kept as the event's value.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The picture of another presenter is being made ready.
class LiveReadyChangePresenterVideoSourceEvent final : public EventClass<LiveReadyChangePresenterVideoSourceEvent> {
public:
    static inline const QString START = u"Start"_s;
    static inline const QString COMPLETE = u"Complete"_s;
    // Carries no word on force: the model leaves isForced at its default, false, for this type.
    static inline const QString ERROR = u"Error"_s;

    LiveReadyChangePresenterVideoSourceEvent(const QString& type, const QString& targetPid, bool isForced = false)
        : EventClass(type, targetPid), _isForced(isForced)
    {
    }

    [[nodiscard]] QString targetPid() const { return value().toText(); }
    [[nodiscard]] bool isForced() const { return _isForced; }

private:
    bool _isForced;
};

}  // namespace aulivo
