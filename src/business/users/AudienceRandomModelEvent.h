/*
 * Carries the slot's index as the value of the event and the user beside it, so that a listener
 * knows which slot to redraw and with whom.
 */
#pragma once

#include "data/users/UserData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// One of the slots for the audience's cameras has changed.
class AudienceRandomModelEvent final : public EventClass<AudienceRandomModelEvent> {
public:
    static inline const QString ADD = u"audienceRandomAdd"_s;
    static inline const QString REMOVE = u"audienceRandomRemove"_s;  ///< without user
    // Told for a change of the AV-off mode as well as of the video-off mode.
    static inline const QString DID_UPDATE_DISABLE_VIDEO_MODE = u"changeDisableVideoMode"_s;

    AudienceRandomModelEvent(const QString& type, int index, std::shared_ptr<UserData> userData = nullptr)
        : EventClass(type, index), _userData(std::move(userData))
    {
    }

    [[nodiscard]] int index() const { return value().toInt32(); }
    [[nodiscard]] const std::shared_ptr<UserData>& userData() const { return _userData; }

private:
    // Shared, so the user stays alive as long as the event does, even if the slot is emptied
    // meanwhile.
    std::shared_ptr<UserData> _userData;
};

}  // namespace aulivo
