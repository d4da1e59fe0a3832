#pragma once

#include "business/LiveRoomModel.h"
#include "business/speaking/LiveAudienceRemarkProcessManagerPropertyChangeEvent.h"
#include "data/ObservableRecord.h"

namespace aulivo {

class LiveAudiencePublishStream;
class RemoteEvent;

/// How far the own user has come on the way to the floor, and what is sent of them there. Follows what the center
/// server and the list of users tell, and the user's answers from the LiveAudienceRemarkRequestModel, which tells the
/// windows.
class LiveAudienceRemarkProcessManager final
    : public LiveRoomModel<LiveAudienceRemarkProcessManager,
                           ObservableRecord<LiveAudienceRemarkProcessManagerPropertyChangeEvent, ComponentModel>> {
public:
    enum Status : std::uint32_t {
        STATUS_NUTRAL = 0,                 ///< the room has a button with which to ask for the floor
        STATUS_ASSIGNED_NO_CONFIRM = 1,    ///< called on: a window asks the user to start or decline
        STATUS_ASSIGNED_WITH_CONFIRM = 2,  ///< called on: it starts by itself after a countdown
        STATUS_SPEAKING = 3,               ///< camera and microphone are on air, and a button ends that
        STATUS_STARTING = 4,               ///< started: the center server has not given the floor yet
    };

    static inline const QString OFFER_LOST = QStringLiteral("offerLost");  ///< one that the user had heard of

    using LiveRoomModel::LiveRoomModel;

    void setEventListeners();  ///< until then it hears nothing, and sends nothing of the user
    void start();              ///< the user wants to speak, and waits for the center server
    void stop();               ///< nothing more is sent of the user, who stays the speaker until the server agrees
    void endAssignment();      ///< whoever speaks meanwhile goes on
    void loseOffer();          ///< likewise, by others than the user
    void reset();              ///< for the next seminar, which may have no use for it; tells of what changes
    void destroy() override;

    Property<std::uint32_t> status{*this, "status", PropertyChangeEvent::PROPERTY_CHANGE};
    Property<bool> requesting{*this, "requesting",
                              PropertyChangeEvent::PROPERTY_CHANGE};  ///< a request waits at the host

    [[nodiscard]] bool isNutral() const { return status() == STATUS_NUTRAL; }
    [[nodiscard]] bool isAssigned() const { return !isNutral() && !isSpeaking(); }
    [[nodiscard]] bool isStarting() const { return status() == STATUS_STARTING; }
    [[nodiscard]] bool isSpeaking() const { return status() == STATUS_SPEAKING; }

private:
    void onAssigned(RemoteEvent& event);
    void onRequest(RemoteEvent& event);
    void followRole();
    void publish();

    std::shared_ptr<LiveAudiencePublishStream> _stream;  // while it listens
    std::shared_ptr<void> _turn;                         // the own one
};

}  // namespace aulivo
