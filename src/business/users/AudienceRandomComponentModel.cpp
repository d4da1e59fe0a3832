/*
 * Keeps users in a fixed row of slots and tells listeners of changes by slot index. Remote events
 * add and remove users or change their modes, and tell() turns the outcome into an
 * AudienceRandomModelEvent. A user stays in the same slot until removed or replaced: the others
 * don't move up when one leaves, so an index stays good as the address of a picture.
 */
#include "business/users/AudienceRandomComponentModel.h"

#include "business/users/AudienceRandomModelEvent.h"
#include "data/users/RemoteUserEventData.h"
#include "data/users/RemoteUserStatusData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"

namespace aulivo {

using Told = AudienceRandomModelEvent;

void AudienceRandomComponentModel::initialize()
{
    ComponentModel::initialize();
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    const auto listen = [&](const QString& type, const std::function<void(RemoteEvent&)>& take) {
        dispatcher->addEventListener(type, {this, take});
    };
    listen(RemoteEvent::UPDATE_AUDIENCE_FOR_RANDOM, [this](RemoteEvent& event) {
        for (const Value& status : event.value().items())
            add(RemoteUserStatusData::create(status));
    });
    listen(RemoteEvent::ADD_RANDOM_PLAY, [this](RemoteEvent& event) {
        for (const Value& status : event.value().items())
            add(status.toObject<RemoteUserStatusData>());
    });
    listen(RemoteEvent::REMOVE_RANDOM_PLAY, [this](RemoteEvent& event) { remove(event.value().toText()); });
    listen(RemoteEvent::STOP_RANDOM_PLAY, [this](RemoteEvent&) { removeAll(); });
    // The two modes differ only in the property that has to be set, so a pointer to the member
    // selects it for onModeChange().
    listen(RemoteEvent::UPDATE_AV_OFF_MODE,
           [this](RemoteEvent& event) { onModeChange(event, &UserData::isAVOffMode); });
    listen(RemoteEvent::UPDATE_VIDEO_OFF_MODE,
           [this](RemoteEvent& event) { onModeChange(event, &UserData::isVideoOffMode); });
}

void AudienceRandomComponentModel::onDidDisconnectSeminar()
{
    // Empties the slots without any REMOVE event, unlike removeAll().
    _slots = {};
}

void AudienceRandomComponentModel::dispatchAllData()
{
    for (int index = 0; index < MAX_PLAY_LENGTH; ++index) {
        if (_slots[index])
            tell(Told::ADD, index, _slots[index]);
    }
}

void AudienceRandomComponentModel::add(const std::shared_ptr<RemoteUserStatusData>& status)
{
    // A status that couldn't be read is dropped. Someone who has a slot already keeps it, with the
    // data from the first time, and no event goes out.
    if (!status || indexOf(status->pid) >= 0)
        return;
    const auto user = make<UserData>();
    user->initData(status);
    // The first empty slot is taken, or slot 0 if there is none. With A, B and C seated, D gets
    // index 0: REMOVE 0 is told, then ADD 0 with D. With only slot 1 empty, D goes there and just
    // ADD 1 is told.
    const auto* const free = std::ranges::find(_slots, nullptr);
    const int index = free == _slots.end() ? 0 : static_cast<int>(free - _slots.begin());
    const bool isTaken = std::exchange(_slots[index], user) != nullptr;
    // The slot holds the newcomer by now, so a listener that reads playList() on this REMOVE finds
    // the new user there.
    if (isTaken)
        tell(Told::REMOVE, index);
    tell(Told::ADD, index, user);
}

void AudienceRandomComponentModel::remove(const QString& pid)
{
    const int index = indexOf(pid);
    if (index < 0)
        return;
    _slots[index].reset();
    tell(Told::REMOVE, index);
}

void AudienceRandomComponentModel::removeAll()
{
    // Here the slots are still filled while the events go out, and are emptied together
    // afterwards.
    for (int index = 0; index < MAX_PLAY_LENGTH; ++index) {
        if (_slots[index])
            tell(Told::REMOVE, index);
    }
    _slots = {};
}

void AudienceRandomComponentModel::onModeChange(RemoteEvent& event, Mode mode)
{
    // A payload without a record counts like a pid that has no slot: nothing changes and nothing
    // is told.
    const auto change = event.record<RemoteUserEventData>();
    const int index = change ? indexOf(change->targetPid) : -1;
    if (index < 0)
        return;
    // An own reference, so that the user outlives both calls below even if a listener empties the
    // slot. Both modes are told with the same event type; listeners see from the user which one
    // has changed.
    const auto user = _slots[index];
    ((*user).*mode).set(change->mode);
    tell(Told::DID_UPDATE_DISABLE_VIDEO_MODE, index, user);
}

int AudienceRandomComponentModel::indexOf(const QString& pid) const
{
    // Empty slots are passed over before the pid is read.
    const auto* const slot = std::ranges::find_if(_slots, [&](const auto& user) { return user && user->pid == pid; });
    return slot == _slots.end() ? -1 : static_cast<int>(slot - _slots.begin());
}

void AudienceRandomComponentModel::tell(const QString& type, int index, const std::shared_ptr<UserData>& user)
{
    dispatchEvent(make<Told>(type, index, user));
}

}  // namespace aulivo
