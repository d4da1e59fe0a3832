/*
 * Leads a listener through a turn to speak: offered, starting, speaking and back to neutral.
 * Remote events bring offers and requests, while the user's role decides when a turn really begins
 * and ends. The status, the requesting flag and the Absence pursuit follow from these. One publish
 * stream serves both the turn and random play; publish() works out anew whether it is on air
 * whenever the role, random play or presence changes.
 */
#include "business/speaking/LiveAudienceRemarkProcessManager.h"

#include "app/Absence.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/LiveAudiencePublishStream.h"

namespace aulivo {

void LiveAudienceRemarkProcessManager::setEventListeners()
{
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::ASSIGN_TO_BE_SPEAKER,
                                 {this, &LiveAudienceRemarkProcessManager::onAssigned});
    dispatcher->addEventListener(RemoteEvent::CANCEL_ASSIGNING_TO_SPEAKER,
                                 {this, &LiveAudienceRemarkProcessManager::loseOffer});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER,
                                 {this, &LiveAudienceRemarkProcessManager::onRequest});
    dispatcher->addEventListener(RemoteEvent::CANCEL_TO_BE_SPEAKER, {this, [this] { requesting.set(false); }});

    const auto me = MyUserData::getInstance();
    // publish() uses the stream without a test, so it must exist before the listeners below can
    // run.
    if (!_stream)
        _stream = make<LiveAudiencePublishStream>();
    me->follow({UserDataPropertyChangeEvent::DID_CHANGE_ROLE}, this, &LiveAudienceRemarkProcessManager::followRole);
    me->follow(
        {UserDataPropertyChangeEvent::DID_CHANGE_ROLE, MyUserDataPropertyChangeEvent::DID_CHANGE_AUDIENCE_RANDOM_PLAY},
        this, &LiveAudienceRemarkProcessManager::publish);
    Absence::getInstance()->addEventListener({Absence::userLeft, Absence::userReturned},
                                             {this, &LiveAudienceRemarkProcessManager::publish});
}

void LiveAudienceRemarkProcessManager::reset()
{
    // The listeners go first: publish() must not run once the stream is gone.
    LiveRemoteEventDispatcher::getInstance()->removeEventListenersOf(this);
    MyUserData::getInstance()->removeEventListenersOf(this);
    Absence::getInstance()->removeEventListenersOf(this);
    _turn.reset();
    // The member is cleared before the stream is destroyed, so start() and stop() find none from
    // here on.
    if (const auto stream = std::exchange(_stream, nullptr))
        stream->destroy();
    status.set(STATUS_NUTRAL);
    requesting.set(false);
}

void LiveAudienceRemarkProcessManager::destroy()
{
    reset();
    LiveRoomModel::destroy();
}

void LiveAudienceRemarkProcessManager::onAssigned(RemoteEvent& event)
{
    // A true value asks the user to confirm first.
    status.set(event.value().truth() ? STATUS_ASSIGNED_WITH_CONFIRM : STATUS_ASSIGNED_NO_CONFIRM);
}

void LiveAudienceRemarkProcessManager::start()
{
    // Lifts a silence that stop() may have left from a turn that still lasts.
    if (_stream)
        _stream->setSilent(false);
    if (MyUserData::getInstance()->isSpeaker())
        endAssignment();  // no news of the own role will follow
    else
        status.set(STATUS_STARTING);
}

void LiveAudienceRemarkProcessManager::stop()
{
    // Just silences the stream; the role and the status stay until the center server's news
    // changes the role.
    if (_stream)
        _stream->setSilent(true);
}

void LiveAudienceRemarkProcessManager::endAssignment()
{
    // The role decides where an offer leads: a speaker goes on speaking, anybody else is neutral
    // again.
    status.set(MyUserData::getInstance()->isSpeaker() ? STATUS_SPEAKING : STATUS_NUTRAL);
}

void LiveAudienceRemarkProcessManager::loseOffer()
{
    // A cancellation without an open offer changes nothing and isn't told.
    if (!isAssigned())
        return;
    endAssignment();
    dispatchEvent(OFFER_LOST);
}

void LiveAudienceRemarkProcessManager::onRequest(RemoteEvent& event)
{
    const Value user = event.value();
    // The event names one user; requests of others are ignored.
    if (!user.isNothing() && user["pid"].toText() == MyUserData::getInstance()->pid)
        requesting.set(true);
}

/// An offer that comes while the user speaks outlives the turn.
void LiveAudienceRemarkProcessManager::followRole()
{
    if (MyUserData::getInstance()->isSpeaker()) {
        // Held as long as the role lasts; followRole() or reset() lets go of it.
        _turn = Absence::getInstance()->begin(Absence::Pursuit::OwnTurn);
        status.set(STATUS_SPEAKING);
        requesting.set(false);
        return;
    }
    _turn.reset();
    // Other states stay as they are, such as an offer made during the turn.
    if (isSpeaking())
        status.set(STATUS_NUTRAL);
}

/// Who has ended the own turn is silent for the rest of it; then random play goes on, but never shows an empty chair.
void LiveAudienceRemarkProcessManager::publish()
{
    const auto me = MyUserData::getInstance();
    // A speaker is on air even when away. A listener with random play on goes off air when
    // unattended and comes back on return.
    _stream->setOnAir(me->isSpeaker() || (me->audienceRandomPlay() && !Absence::getInstance()->isUnattended()));
    if (!me->isSpeaker())
        _stream->setSilent(false);
}

}  // namespace aulivo
