/*
 * Turns the remote events about presenter and speaker into two seats and reports each step of a
 * change. An update tells that the old user will go, then that a new one will come, and `take`
 * swaps them before it reports the removal and the addition. Beside the seats stands who is next:
 * the presenter as remote data, the speaker as the user object that later takes the seat. Changes
 * of mode are written onto the seated users, and those of the presenter also into the
 * LiveRoomDataManager, where they outlast the person.
 */
#include "foundation/users/UserList.h"

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "data/users/RemoteUserEventData.h"
#include "data/video/LiveStreamConvertStatusData.h"
#include "data/video/LiveVideoSourceChangePropertyData.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"

namespace aulivo {
namespace {

using Status = std::shared_ptr<RemoteUserStatusData>;

// Without a status the result is a fresh user and not null, so callers ask `isEmpty` to find out
// that nobody is meant.
std::shared_ptr<UserData> userOf(const Status& status)
{
    auto user = make<UserData>();
    if (status)
        user->initData(status);
    return user;
}

// Their stream can be prepared before they take over, and at volume 0 it isn't heard too early.
// `adjustVolume` raises it when they get the seat.
std::shared_ptr<UserData> silentUserOf(const Status& status)
{
    auto user = userOf(status);
    user->audioVolume.set(0);
    return user;
}

void adjustVolume(UserData& user)
{
    const auto define = LiveDefine::getInstance();
    // Missing settings yield 0, which counts as not set and leads to the default volume.
    if (const Value volume = define ? define->defaultAudioVolume() : 0; volume.truth())
        user.audioVolume.set(volume.toNumber());
    else
        user.audioVolume.set(UserData::DEFAULT_AUDIO_VOLUME);
}

bool isMe(const QString& pid)
{
    return pid == MyUserData::getInstance()->pid;
}

struct ModeChange {
    QString pid;
    bool mode;
};

// Brings both kinds of record to one shape. An event with neither gives nothing, and `followMode`
// then ignores it.
std::optional<ModeChange> changeIn(const RemoteEvent& event)
{
    if (const auto ofUser = event.record<RemoteUserEventData>())
        return ModeChange{ofUser->targetPid, ofUser->mode};
    if (const auto ofPresenter = event.record<LiveVideoSourceChangePropertyData>())
        return ModeChange{ofPresenter->pid, ofPresenter->newMode};
    return std::nullopt;
}

void followMode(UserList* list, const QString& type, std::function<void(const ModeChange&)> apply,
                std::optional<bool> onlyMode = {})
{
    LiveRemoteEventDispatcher::getInstance()->addEventListener(
        type, {list, [=](RemoteEvent& event) {
                   const auto change = changeIn(event);
                   // Without `onlyMode` the mode is compared with itself, so both directions pass.
                   // With `onlyMode` = false a change to true is dropped here.
                   if (change && change->mode == onlyMode.value_or(change->mode))
                       apply(*change);
               }});
}

/// A mode ends as soon as that is announced, and begins when the audience's picture gets there.
void followMode(UserList* list, const QString& willChange, const QString& change,
                const std::function<void(const ModeChange&)>& apply)
{
    // An announced true waits for the actual change, while an announced false applies at once, and
    // the later change to false is skipped.
    followMode(list, willChange, apply, false);
    followMode(list, change, apply, true);
}

}  // namespace

void UserList::initialize()
{
    followChanges();
    followModes();
    NotificationCenter::getDefaultCenter()->addObserver({this, &UserList::onWillDisconnectSeminar},
                                                        SeminarSDKNotificationNames::nWillDisconnectSeminar);
}

UserList::User UserList::readyPresenter() const
{
    // Each call builds another object, so the user told as ready and the one told as removed are
    // the same person but not the same pointer.
    return silentUserOf(_readyPresenter);
}

void UserList::report(const QString& type, const User& user)
{
    dispatchEvent(make<UserListEvent>(type, user));
}

// Who presents and speaks

void UserList::followChanges()
{
    using E = RemoteEvent;
    const auto remote = LiveRemoteEventDispatcher::getInstance();
    // The listener outlives this method and therefore copies `take`. An event without a status
    // record passes null on, which ends as an empty user and vacates the seat.
    const auto followStatus = [&](const QString& type, void (UserList::*take)(const Status&)) {
        remote->addEventListener(
            type, {this, [=, this](RemoteEvent& event) { (this->*take)(event.record<RemoteUserStatusData>()); }});
    };
    followStatus(E::WILL_UPDATE_PRESENTER, &UserList::announcePresenter);
    followStatus(E::UPDATE_PRESENTER, &UserList::updatePresenter);
    followStatus(E::READY_SPEAKER, &UserList::makeSpeakerReady);
    followStatus(E::WILL_UPDATE_SPEAKER, &UserList::announceSpeaker);
    followStatus(E::UPDATE_SPEAKER, &UserList::updateSpeaker);
    remote->addEventListener(E::ACCEPT_COMPLETE_READY_CHANGE_PRESENTER_VIDEO_SOURCE,
                             {this, &UserList::onPresenterReady});
    remote->addEventListener(E::REMOVE_PRESENTER, {this, &UserList::onRemovePresenter});
    // Unlike the removal of the presenter, this one looks at no pid: whoever speaks has to leave.
    remote->addEventListener(E::REMOVE_SPEAKER, {this, [this] { leave(_speaker); }});
}

void UserList::setPresenter(const Status& status)
{
    // The same two steps as the remote events take, so listeners see one order whether the change
    // comes from a call or from the server.
    announcePresenter(status);
    updatePresenter(status);
}

void UserList::setSpeaker(const Status& status)
{
    announceSpeaker(status);
    updateSpeaker(status);
}

void UserList::announcePresenter(const Status& status)
{
    report(UserListEvent::WILL_UPDATE_PRESENTER_DATA, userOf(status));
}

void UserList::announceSpeaker(const Status& status)
{
    report(UserListEvent::WILL_UPDATE_SPEAKER_DATA, userOf(status));
}

void UserList::updatePresenter(const Status& status)
{
    prepareRemoval(_presenter);
    const auto user = userOf(status);
    // The room's mode was set while somebody else, or nobody, presented. A new user object knows
    // nothing of it and would show a picture that is switched off.
    if (LiveRoomDataManager::getInstance()->disabledPresenterAV())
        user->isAVOffMode.set(true);
    adjustVolume(*user);
    // The old presenter still holds the seat at this moment, and keeps it until `take`.
    if (!user->isEmpty())
        report(UserListEvent::WILL_ADD_PRESENTER, user);
    take(_presenter, user);
}

void UserList::updateSpeaker(const Status& status)
{
    prepareRemoval(_speaker);
    auto user = userOf(status);
    // The prepared speaker is used up here, whether or not they are the one who comes. For a
    // different pid the new user object is seated instead.
    const auto announced = std::exchange(_readySpeaker, nullptr);
    if (announced && announced->pid == user->pid) {
        user = announced;        // the very object with which the stream was prepared
        user->initData(status);  // since then they may have unmuted, or turned their camera on or off
    }
    // The prepared object still has volume 0, so without this step the speaker would stay silent.
    adjustVolume(*user);
    if (!user->isEmpty())
        report(UserListEvent::WILL_ADD_SPEAKER);
    take(_speaker, user);
}

void UserList::prepareRemoval(const Seat& seat)
{
    if (seat.user)
        report(seat.didPrepareRemove, seat.user);
}

void UserList::take(Seat& seat, const User& user)
{
    // The seat is filled before anything is reported. When B follows A, listeners to both the
    // removal and the addition already find B there. An empty user is stored as null, which is why
    // `isPresentPresenter` and `isPresentSpeaker` need only look at the pointer.
    const auto previous = std::exchange(seat.user, user->isEmpty() ? nullptr : user);
    if (previous)
        report(seat.didRemove);
    if (seat.user)
        report(seat.didAdd, seat.user);
}

void UserList::leave(Seat& seat)
{
    prepareRemoval(seat);
    // An empty user stands for nobody, so the seat ends up null and only the removal is told.
    take(seat, make<UserData>());
}

void UserList::onRemovePresenter(RemoteEvent& event)
{
    // A removal of A that arrives after B took over must not unseat B. The first test also guards
    // the access to the pid, since the presenter is null while nobody presents.
    if (isPresentPresenter() && event.value().toText() == presenter()->pid)
        leave(_presenter);
}

void UserList::onWillDisconnectSeminar()
{
    // Told before the seats empty, so that listeners can tell the end of the seminar from an
    // ordinary change. Both removals are still reported one by one.
    report(UserListEvent::WILL_REMOVE_ALL_BY_DISCONNECT);
    leave(_presenter);
    leave(_speaker);
}

// Who is next

void UserList::onPresenterReady(RemoteEvent& event)
{
    if (_readyPresenter) {
        // Reported before the data is cleared, because `readyPresenter` builds the user from it.
        report(UserListEvent::DID_REMOVE_READY_PRESENTER, readyPresenter());
        _readyPresenter = nullptr;
    }
    const auto notice = event.record<LiveStreamConvertStatusData>();
    // The own user isn't made ready, yet a notice about them still withdraws whoever was ready
    // before.
    if (notice && notice->presenterData && !isMe(notice->presenterData->pid)) {
        _readyPresenter = notice->presenterData;
        report(UserListEvent::DID_READY_PRESENTER, readyPresenter());
    }
}

void UserList::makeSpeakerReady(const Status& status)
{
    if (_readySpeaker) {
        report(UserListEvent::DID_REMOVE_READY_SPEAKER, _readySpeaker);
        _readySpeaker = nullptr;
    }
    // This object is kept, not rebuilt as for the presenter, so that `updateSpeaker` can seat the
    // very user whose stream was prepared.
    const auto user = silentUserOf(status);
    if (!isMe(user->pid)) {
        _readySpeaker = user;
        report(UserListEvent::DID_READY_SPEAKER, user);
    }
}

// Their modes

void UserList::followModes()
{
    using E = RemoteEvent;
    using Mode = UserData::Property<bool> UserData::*;

    const auto setForNamed = [this](Mode mode, const ModeChange& change) {
        // The list holds copies of the pointers, so a user lives on even if a listener to the
        // change empties the seat. Both seats are checked, and a pid found in neither changes
        // nothing.
        for (const User& user : {presenter(), speaker()}) {
            if (user && user->pid == change.pid)
                (*user.*mode).set(change.mode);
        }
    };
    followMode(this, E::WILL_UPDATE_AV_OFF_MODE, E::UPDATE_AV_OFF_MODE,
               [=](const ModeChange& change) { setForNamed(&UserData::isAVOffMode, change); });
    followMode(this, E::UPDATE_MUTE, [=](const ModeChange& change) { setForNamed(&UserData::isAudioOffMode, change); });
    // Only the speaker follows this mode. The presenter's camera goes by the audio seminar mode
    // below.
    followMode(this, E::WILL_UPDATE_VIDEO_OFF_MODE, E::UPDATE_VIDEO_OFF_MODE, [this](const ModeChange& change) {
        if (isPresentSpeaker() && speaker()->pid == change.pid)
            speaker()->isVideoOffMode.set(change.mode);
    });

    // These are the room's, whoever presents.
    const auto room = [] { return LiveRoomDataManager::getInstance(); };
    // The pid in the change is not compared: the mode belongs to whoever holds the seat.
    const auto setForPresenter = [this](Mode mode, bool isOn) {
        if (isPresentPresenter())
            (*presenter().*mode).set(isOn);
    };
    // While nobody presents, only the room takes the value, and `updatePresenter` hands it to the
    // next one.
    followMode(this, E::WILL_UPDATE_AV_OFF_MODE_OF_PRESENTER, E::UPDATE_AV_OFF_MODE_OF_PRESENTER,
               [=](const ModeChange& change) {
                   setForPresenter(&UserData::isAVOffMode, change.mode);
                   room()->disabledPresenterAV.set(change.mode);
               });
    // In an audio seminar the presenter counts as having the camera off.
    followMode(this, E::WILL_UPDATE_AUDIO_SEMINAR_MODE, E::UPDATE_AUDIO_SEMINAR_MODE, [=](const ModeChange& change) {
        setForPresenter(&UserData::isVideoOffMode, change.mode);
        room()->audioSeminarMode.set(change.mode);
    });
    // This mode has no announcement here, so both directions apply as soon as the change arrives.
    followMode(this, E::UPDATE_AUDIO_OFF_MODE_OF_PRESENTER, [=](const ModeChange& change) {
        setForPresenter(&UserData::isAudioOffMode, change.mode);
        room()->disabledPresenterAudio.set(change.mode);
    });
}

}  // namespace aulivo
