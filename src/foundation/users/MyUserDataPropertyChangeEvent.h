#pragma once

#include "data/users/UserDataPropertyChangeEvent.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something about the own user has changed that other participants don't have.
class MyUserDataPropertyChangeEvent final
    : public EventClass<MyUserDataPropertyChangeEvent, UserDataPropertyChangeEvent> {
public:
    static inline const QString DID_CHANGE_AUDIENCE_RANDOM_PLAY = QStringLiteral("didChangeAudienceRandomPlay");

    using EventClass::EventClass;
};

}  // namespace aulivo
