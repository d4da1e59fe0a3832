#pragma once

#include "business/speaking/LiveAudienceRemarkProcessManagerPropertyChangeEvent.h"
#include "data/ComponentModel.h"
#include "data/ObservableRecord.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class RemoteEvent;

/// How far the own user has come on the way to the floor. Follows what the center server and the list of users tell;
/// sends nothing itself.
class LiveAudienceRemarkProcessManager final
    : public Singleton<LiveAudienceRemarkProcessManager,
                       ObservableRecord<LiveAudienceRemarkProcessManagerPropertyChangeEvent, ComponentModel>> {
public:
    enum Status : std::uint32_t {
        STATUS_NUTRAL = 0,
        STATUS_ASSIGNED_NO_CONFIRM = 1,    ///< called on: the user is asked to start or decline
        STATUS_ASSIGNED_WITH_CONFIRM = 2,  ///< called on: it starts by itself after a countdown
        STATUS_SPEAKING = 3,
    };

    using Singleton::Singleton;

    void setEventListeners();  ///< until then it hears nothing
    void reset();              ///< for the next seminar; tells of what changes
    void destroy() override;

    Property<std::uint32_t> status{*this, "status", PropertyChangeEvent::PROPERTY_CHANGE};
    Property<bool> requesting{*this, "requesting",
                              PropertyChangeEvent::PROPERTY_CHANGE};  ///< a request waits at the host

    [[nodiscard]] bool isNutral() const { return status() == STATUS_NUTRAL; }
    [[nodiscard]] bool isAssigned() const
    {
        return status() == STATUS_ASSIGNED_NO_CONFIRM || status() == STATUS_ASSIGNED_WITH_CONFIRM;
    }
    [[nodiscard]] bool isSpeaking() const { return status() == STATUS_SPEAKING; }

private:
    void onAssigned(RemoteEvent& event);
    void onRequest(RemoteEvent& event);
    void onRoleChange(PropertyChangeEvent& event);
};

}  // namespace aulivo
