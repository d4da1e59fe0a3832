/*
 * Defines the event types with which UserData tells listeners which of its properties changed.
 * UserData passes each constant to the matching property.
 */
#pragma once

#include "data/PropertyChangeEvent.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something about a participant has changed.
class UserDataPropertyChangeEvent : public EventClass<UserDataPropertyChangeEvent, PropertyChangeEvent> {
public:
    // The text lacks the Mode ending of the other off states, so compare with the constant.
    static inline const QString DID_CHANGE_AV_OFF_MODE = QStringLiteral("didChangeAVOff");
    static inline const QString DID_CHANGE_AUDIO_OFF_MODE = QStringLiteral("didChangeAudioOffMode");
    static inline const QString DID_CHANGE_VIDEO_OFF_MODE = QStringLiteral("didChangeVideoOffMode");
    static inline const QString DID_CHANGE_AUDIO_VOLUME = QStringLiteral("didChangeAudioVolume");
    static inline const QString DID_CHANGE_ROLE = QStringLiteral("didChangeRole");
    // Constant and text are spelled differently here.
    static inline const QString DID_CHANGE_USE_EXTARNAL_SOURCE = QStringLiteral("didChangeUseExternalSource");

    using EventClass::EventClass;
};

}  // namespace aulivo
