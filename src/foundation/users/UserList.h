#pragma once

#include "core/Notification.h"
#include "data/users/RemoteUserStatusData.h"
#include "foundation/users/UserListEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class RemoteEvent;

/// The two people whom the live room sees and hears, the presenter and the speaker, and who is about to take over from
/// them. Follows the remote events; see UserListEvent for what it tells.
class UserList final : public Singleton<UserList, EventSource> {
    using Status = std::shared_ptr<RemoteUserStatusData>;
    using User = std::shared_ptr<UserData>;

public:
    using Singleton::Singleton;

    void setPresenter(const Status& status);  ///< none or an empty one: nobody presents
    void setSpeaker(const Status& status);

    [[nodiscard]] bool isPresentPresenter() const { return _presenter.user != nullptr; }
    [[nodiscard]] const User& presenter() const { return _presenter.user; }  ///< or none
    [[nodiscard]] User readyPresenter() const;                               ///< a new record; empty without one
    [[nodiscard]] const Status& readyPresenterRemoteData() const { return _readyPresenter; }  ///< nobody reads it yet
    [[nodiscard]] bool isPresentSpeaker() const { return _speaker.user != nullptr; }
    [[nodiscard]] const User& speaker() const { return _speaker.user; }  ///< or none
    [[nodiscard]] const User& readySpeaker() const { return _readySpeaker; }

protected:
    void initialize() override;

private:
    struct Seat {
        QString didPrepareRemove;
        QString didRemove;
        QString didAdd;
        User user;
    };

    void report(const QString& type, const User& user = nullptr);
    void followChanges();
    void followModes();
    void announcePresenter(const Status& status);
    void announceSpeaker(const Status& status);
    void updatePresenter(const Status& status);
    void updateSpeaker(const Status& status);
    void prepareRemoval(const Seat& seat);
    void take(Seat& seat, const User& user);
    void leave(Seat& seat);
    void onRemovePresenter(RemoteEvent& event);
    void onPresenterReady(RemoteEvent& event);
    void makeSpeakerReady(const Status& status);
    void onWillDisconnectSeminar();

    Seat _presenter = {UserListEvent::DID_PREPARE_REMOVE_PRESENTER, UserListEvent::DID_REMOVE_PRESENTER,
                       UserListEvent::DID_ADD_PRESENTER};
    Seat _speaker = {UserListEvent::DID_PREPARE_REMOVE_SPEAKER, UserListEvent::DID_REMOVE_SPEAKER,
                     UserListEvent::DID_ADD_SPEAKER};
    Status _readyPresenter;
    User _readySpeaker;
};

}  // namespace aulivo
