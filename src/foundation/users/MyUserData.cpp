/*
 * Keeps the role and the random play state of the own user in step with the seminar. The login
 * gives the first role; after that the listeners registered in `initialize` move it, by comparing
 * the pid in an event of the UserList with the own one. A remote event or a call of
 * `randomPlayAdded` switches random play. The own pid has to be set by then, or the comparisons
 * miss.
 */
#include "foundation/users/MyUserData.h"

#include "data/settings/LiveDefine.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/UserList.h"

namespace aulivo {

void MyUserData::initialize()
{
    UserData::initialize();
    followRoom();  // once, however often this runs: the same listener counts once
}

void MyUserData::initData(const Value& loginResult)
{
    role.set(ROLE_AUDIENCE);
    const std::vector<Value::Entry> fields(loginResult.entries().begin(), loginResult.entries().end());
    for (const auto& [name, value] : fields) {
        // With isObserver = 1 before isAudience = 1 the user stays an observer, because the
        // current role is looked at. An isObserver other than 1 falls through to `setField`.
        const bool isYes = value.toText() == u"1";
        if (name == u"publishId")
            pid = value.isText() ? value.toText() : QString();
        else if (name == u"isAudience" && !isYes)
            role.set(ROLE_ASSISTANT);
        else if (name == u"isAudience" && role() != ROLE_OBSERVER)
            role.set(ROLE_AUDIENCE);
        else if (name == u"isObserver" && isYes)
            role.set(ROLE_OBSERVER);
        else
            setField(name, value);
    }
}

bool MyUserData::isObserver() const
{
    const auto define = LiveDefine::getInstance();
    return define && define->isObserver() == u"1";
}

int MyUserData::presentersMultiBitrateLength() const
{
    const auto presenter = UserList::getInstance()->presenter();
    return presenter ? presenter->multiBitrateLength : 0;
}

void MyUserData::setPresentersMultiBitrateLength(int length)
{
    if (const auto presenter = UserList::getInstance()->presenter())
        presenter->multiBitrateLength = length;
}

// The role

void MyUserData::followRoom()
{
    const auto users = UserList::getInstance();
    // The role turns before the UserList changes its seat, so whoever hears of the added presenter
    // already finds it right.
    users->addEventListener(UserListEvent::WILL_ADD_PRESENTER, {this, &MyUserData::onWillAddPresenter});
    users->addEventListener(UserListEvent::DID_REMOVE_PRESENTER, {this, &MyUserData::onDidRemovePresenter});
    users->addEventListener(UserListEvent::DID_ADD_SPEAKER, {this, &MyUserData::onDidAddSpeaker});
    users->addEventListener(UserListEvent::DID_REMOVE_SPEAKER, {this, &MyUserData::onDidRemoveSpeaker});
    const auto remote = LiveRemoteEventDispatcher::getInstance();
    remote->addEventListener(RemoteEvent::REQUEST_PUBLISH_FOR_RANDOM_PLAY, {this, [this] { showAtRandom(true); }});
    remote->addEventListener(RemoteEvent::REQUEST_UNPUBLISH_FOR_RANDOM_PLAY,
                             {this, &MyUserData::onRequestUnpublishForRandomPlay});
}

void MyUserData::onWillAddPresenter(UserListEvent& event)
{
    if (asHost())
        role.set(event.value()->pid == pid ? ROLE_PRESENTER : ROLE_ASSISTANT);
}

void MyUserData::onDidRemovePresenter()
{
    // The UserList has filled the seat again before it tells of the removal. If the own user
    // follows on themselves, they stay presenter here instead of dropping to assistant for a
    // moment.
    const auto successor = UserList::getInstance()->presenter();
    if (asHost() && !(successor && successor->pid == pid))
        role.set(ROLE_ASSISTANT);
}

void MyUserData::onDidAddSpeaker(UserListEvent& event)
{
    if (!asAudience())
        return;
    // Somebody else in the seat also sends a former speaker back to the audience. The reservation
    // ends with this speaker, whoever it is.
    role.set(event.value()->pid == pid ? ROLE_SPEAKER : ROLE_AUDIENCE);
    reservedSpeaker = false;
}

void MyUserData::onDidRemoveSpeaker()
{
    if (asAudience())
        role.set(ROLE_AUDIENCE);
}

// Random play

/// Nobody can put a camera on air where the seminar shows none at random.
void MyUserData::showAtRandom(bool isShown)
{
    const auto define = LiveDefine::getInstance();
    audienceRandomPlay.set(isShown && define && !define->disabledRandomPlay());
}

void MyUserData::onRequestUnpublishForRandomPlay(RemoteEvent& event)
{
    // The flag falls whoever is named, but only the one named is reserved to speak.
    if (event.value().truth() && event.value().toText() == pid)
        reservedSpeaker = true;
    audienceRandomPlay.set(false);
}

}  // namespace aulivo
