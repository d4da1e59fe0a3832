#pragma once

#include "data/users/UserDataPropertyChangeEvent.h"

namespace aulivo {

/// Something about the own user has changed that other participants don't have.
class MyUserDataPropertyChangeEvent final : public UserDataPropertyChangeEvent {
public:
    static inline const QString DID_CHANGE_AUDIENCE_RANDOM_PLAY = QStringLiteral("didChangeAudienceRandomPlay");

    using UserDataPropertyChangeEvent::UserDataPropertyChangeEvent;

    [[nodiscard]] std::shared_ptr<Event> clone() const override
    {
        return make<MyUserDataPropertyChangeEvent>(type(), change());
    }
};

}  // namespace aulivo
