/*
 * Turns news about users, desktop sharing and the relay into add and remove calls on the relay.
 * The handlers gather stream names and end in call(), the one place that decides whether anything
 * is sent. A user who is told of ahead waits in _announced until the list has added him, so that a
 * new relay hears of him too and a removal in between leaves his origin alone. The last sharing
 * record is kept to be repeated likewise.
 */
#include "foundation/video/RelayOrigins.h"

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "net/LiveServerConnectionManager.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/DynamicStreamItemCreator.h"

namespace aulivo {

void RelayOrigins::initialize()
{
    using Told = UserListEvent;
    const auto users = UserList::getInstance();
    users->addEventListener({Told::WILL_UPDATE_PRESENTER_DATA, Told::WILL_UPDATE_SPEAKER_DATA},
                            {this, &RelayOrigins::willUpdateUser});
    users->addEventListener({Told::DID_PREPARE_REMOVE_PRESENTER, Told::DID_PREPARE_REMOVE_SPEAKER},
                            {this, &RelayOrigins::didPrepareRemoveUser});
    users->addEventListener({Told::DID_ADD_PRESENTER, Told::DID_ADD_SPEAKER}, {this, &RelayOrigins::didAddUser});
    // Left over, these entries would be repeated to the next relay and hold back the removal of
    // the same pid.
    users->addEventListener(Told::WILL_REMOVE_ALL_BY_DISCONNECT, {this, [this] { _announced.clear(); }});
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::UPDATE_SHARING_ACTIVATION,
                                                               {this, &RelayOrigins::didChangeSharing});
    NotificationCenter::getDefaultCenter()->addObserver({this, &RelayOrigins::didChangeRelayServer},
                                                        SeminarSDKNotificationNames::nDidChangeRelayServer);
}

void RelayOrigins::destroy()
{
    stopListening();
}

void RelayOrigins::didJoin()
{
    // A sharing record that came before the login was only stored, so it is told now.
    addSharingOrigin();
}

void RelayOrigins::willUpdateUser(UserListEvent& event)
{
    if (!event.value() || event.value()->isEmpty())
        return;
    // Each announcement adds an entry, even for the same pid: after two updates it takes two
    // additions until the pid is gone from here.
    _announced.insert(event.value()->pid, event.value());
    addOriginsOf(*event.value());
}

void RelayOrigins::didAddUser(UserListEvent& event)
{
    _announced.take(event.value()->pid);
}

/// Its other streams end with their encoders. Who is about to come back, or just told anew, keeps them all.
void RelayOrigins::didPrepareRemoveUser(UserListEvent& event)
{
    if (event.value() && !_announced.contains(event.value()->pid))
        call(u"quazelCdnRemoveOrigin"_s, event.value()->pid);
}

void RelayOrigins::didChangeSharing(RemoteEvent& event)
{
    _sharing = event.record<DesktopSharingStatusData>();
    if (LiveRoomDataManager::getInstance()->logined())
        addSharingOrigin();
}

void RelayOrigins::didChangeRelayServer()
{
    const auto users = UserList::getInstance();
    for (const auto& user : {users->presenter(), users->speaker()}) {
        if (user && !user->isEmpty())
            addOriginsOf(*user);
    }
    // These may not be in the list yet, so the loop above can miss them.
    for (const auto& user : _announced)
        addOriginsOf(*user);
    addSharingOrigin();
}

void RelayOrigins::addOriginsOf(const UserData& user) const
{
    // The pid is itself a stream name. With a transcoded output t, a pid p gives p and t, and an
    // external encoder adds the dynamic names; each goes out in a call of its own.
    QStringList names = {user.pid};
    if (!user.transcodeSettings.empty())
        names += user.transcodeSettings.front().outputStream();
    if (LiveDefine::getInstance()->optionFMLE() || user.useExternalStreamSource())
        names += DynamicStreamItemCreator::getDynamicStreamNames(user.multiBitrateLength);
    for (const QString& name : names)
        call(u"quazelCdnAddOrigin"_s, name);
}

void RelayOrigins::addSharingOrigin() const
{
    if (_sharing && _sharing->activation)
        call(u"quazelCdnAddOrigin"_s, _sharing->key);
}

void RelayOrigins::call(const QString& method, const QString& streamName) const
{
    // Role and configuration are looked up at each call, so a change of either counts from the
    // next one on. What is held back here isn't kept for later.
    if (MyUserData::getInstance()->asAudience() && !LiveRelayConfiguration::getInstance()->useAkamai())
        LiveServerConnectionManager::relay()->calling(method, {LiveRelayConfiguration::cdnOriginPath(), streamName});
}

}  // namespace aulivo
