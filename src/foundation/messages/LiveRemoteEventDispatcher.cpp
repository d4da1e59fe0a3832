/*
 * Brings the RemoteEvents of the added listeners to everybody who listens here, at once or as late
 * as the picture they belong to. take() gets each event first: it releases or drops held events
 * that the new one settles, sends an announcement where preludes() has one, and then the event
 * itself. send() picks the delay from the event's type, the user it concerns and the own role. The
 * base class keeps the events that wait, and hasToFollow() tells it how two of them relate.
 */
#include "foundation/messages/LiveRemoteEventDispatcher.h"

#include "core/NotificationCenter.h"
#include "core/StringUtil.h"
#include "data/LiveClientEventNames.h"
#include "data/LiveRemoteEventUtil.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "data/users/RemoteUserEventData.h"
#include "data/users/RemoteUserStatusData.h"
#include "data/video/LiveVideoSourceChangePropertyData.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveNetConnectionEventListener.h"
#include "foundation/messages/RemoteMessages.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "net/LiveSession.h"

namespace aulivo {
namespace {

using namespace LiveRemoteEventUtil;

/// All events that calls and answers of the servers can become.
QStringList typesOfCalls()
{
    QStringList types;
    for (const auto server : {ConnectionType::CENTER, ConnectionType::WHITEBOARD, ConnectionType::RELAY}) {
        for (const auto& messages : {remoteMessages::callsOf(server), remoteMessages::resultsOf(server)}) {
            for (const auto& message : messages)
                types.append(message.eventType);
        }
    }
    // Messages that are just logged have an empty type and never become events. Several messages
    // can share one event, so each type is kept once.
    types.removeAll(QString());
    types.removeDuplicates();
    return types;
}

/// What goes before an event: held events that concern the same stream, and an event that announces it.
struct Prelude {
    // Empty when the event releases nothing.
    std::optional<DelayType> released;
    QString announcement;
    // False: the announcement goes out with an empty value instead of the event's own.
    bool hasValue = true;
};

// The order for a listed event is release, announcement, event. UPDATE_AV_OFF_MODE, for example,
// first lets out what is held for the speaker, then sends WILL_UPDATE_AV_OFF_MODE with the same
// value, then goes out itself. Without the release, older news about that stream could arrive
// after the change.
const QHash<QString, Prelude>& preludes()
{
    using E = RemoteEvent;
    static const QHash<QString, Prelude> preludes = {
        {E::END_SEMINAR, {{}, E::WILL_END_SEMINAR, false}},
        {E::COERCION_EXIT, {{}, E::WILL_COERCION_EXIT, false}},
        {E::UPDATE_PRESENTER, {{}, E::WILL_UPDATE_PRESENTER}},
        {E::UPDATE_SPEAKER, {{}, E::WILL_UPDATE_SPEAKER}},
        {E::CHANGE_MOVIE_STATUS, {DELAY_TYPE_PRESENTER, E::WILL_CHANGE_MOVIE_STATUS}},
        {E::UPDATE_AUDIO_SEMINAR_MODE, {DELAY_TYPE_PRESENTER, E::WILL_UPDATE_AUDIO_SEMINAR_MODE}},
        {E::UPDATE_AV_OFF_MODE_OF_PRESENTER, {DELAY_TYPE_PRESENTER, E::WILL_UPDATE_AV_OFF_MODE_OF_PRESENTER}},
        {E::UPDATE_VIDEO_OFF_MODE, {DELAY_TYPE_SPEAKER, E::WILL_UPDATE_VIDEO_OFF_MODE}},
        {E::UPDATE_AV_OFF_MODE, {DELAY_TYPE_SPEAKER, E::WILL_UPDATE_AV_OFF_MODE}},
    };
    return preludes;
}

// False when the value is another kind of record, and also while there is no speaker.
bool concernsSpeaker(const Value& value)
{
    const auto change = value.toObject<RemoteUserEventData>();
    const auto speaker = UserList::getInstance()->speaker();
    return change && speaker && change->targetPid == speaker->pid;
}

// Three kinds of record name a user, two of them under "pid" and one under "targetPid". For other
// values the result is empty.
QString userIn(const Value& value)
{
    if (const auto change = value.toObject<RemoteUserEventData>())
        return change->targetPid;
    if (const auto change = value.toObject<LiveVideoSourceChangePropertyData>())
        return change->pid;
    const auto user = value.toObject<RemoteUserStatusData>();
    return user ? user->pid : QString();
}

bool concernsMe(const Value& value)
{
    const auto user = value.toObject<RemoteUserStatusData>();
    return user && user->pid == MyUserData::getInstance()->pid;
}

/// Only those who just watch a presenter with a longer buffer see what happens later than it does.
bool isDelaying()
{
    const auto me = MyUserData::getInstance();
    const auto define = LiveDefine::getInstance();
    // Every condition must hold, and they are looked at anew for each event: someone in the
    // audience who becomes the speaker is no longer delayed from the next event on.
    return LiveRoomDataManager::getInstance()->publishing() && !me->asHost() && !me->isSpeaker() && define &&
           define->additionalBufferTime() != 0;
}

}  // namespace

void LiveRemoteEventDispatcher::initialize()
{
    DelayEventDispatcher::initialize();
    NotificationCenter::getDefaultCenter()->addObserver({this, &LiveRemoteEventDispatcher::onDidDisconnectSeminar},
                                                        SeminarSDKNotificationNames::nDidDisconnectSeminar);
}

// Where events come from

void LiveRemoteEventDispatcher::addNetConnectionEventListener(
    const std::shared_ptr<LiveNetConnectionEventListener>& listener)
{
    // One list serves the listeners of every server. Types that a listener's own server doesn't
    // send simply never come from it.
    static const QStringList types = typesOfCalls();
    add(listener, types);
}

void LiveRemoteEventDispatcher::addCommunicationStreamListener(
    const std::shared_ptr<LiveCommunicationStreamListener>& listener)
{
    // Just the broadcasts in the table are subscribed to; what else the listener dispatches isn't
    // passed on from here.
    static const QStringList types = remoteMessages::broadcasts().keys();
    add(listener, types);
}

void LiveRemoteEventDispatcher::removeNetConnectionEventListener(
    const std::shared_ptr<LiveNetConnectionEventListener>& listener)
{
    remove(listener);
}

void LiveRemoteEventDispatcher::removeCommunicationStreamListener(
    const std::shared_ptr<LiveCommunicationStreamListener>& listener)
{
    remove(listener);
}

void LiveRemoteEventDispatcher::allRemoveEventListener()
{
    // Ends because remove() erases the very entry that it is given.
    while (!_sources.empty())
        remove(_sources.back());
}

void LiveRemoteEventDispatcher::add(const std::shared_ptr<EventSource>& source, const QStringList& types)
{
    if (!source || std::ranges::find(_sources, source) != _sources.end())
        return;
    _sources.push_back(source);
    source->addEventListener(types, {this, &LiveRemoteEventDispatcher::take});
}

// The parameter has to be a copy: allRemoveEventListener() passes an element of _sources itself.
// As a reference it would point into the vector while std::erase moves and destroys entries, and
// be used again afterwards. The copy also keeps the listener alive until it is unsubscribed.
void LiveRemoteEventDispatcher::remove(std::shared_ptr<EventSource> source)
{
    if (std::erase(_sources, source) > 0)
        source->removeEventListenersOf(this);
}

// How they go on

void LiveRemoteEventDispatcher::take(RemoteEvent& event)
{
    // Publishing starts or ends here, so what was held before goes out first and can't turn up on
    // the other side of that border.
    if (event.type() == RemoteEvent::START_PUBLISHING || event.type() == RemoteEvent::END_PUBLISHING)
        dispatchAllEvent();
    if (event.type() == RemoteEvent::CANCEL_ASSIGNING_TO_SPEAKER)
        dropEvents(RemoteEvent::ASSIGN_TO_BE_SPEAKER);  // the user never learns of it
    if (event.type() == RemoteEvent::START_FORM_ENQUETE)
        logQuestionnaire(event);

    // A type that isn't listed gets an empty prelude: nothing is released and nothing announced.
    const Prelude prelude = preludes().value(event.type());
    if (prelude.released)
        dispatchSelectedTypeEvent(*prelude.released);
    // The announcement takes the same way as the event, so it is delayed by the class of its own
    // type and not by that of the event.
    if (!prelude.announcement.isEmpty())
        send(prelude.announcement, prelude.hasValue ? event.value() : Value());
    send(event.type(), event.value());
}

void LiveRemoteEventDispatcher::send(const QString& type, const Value& value)
{
    const auto event = make<RemoteEvent>(type, value);
    // Where nobody has to wait, the class of the type doesn't matter and the event takes the
    // branch without delay.
    const DelayClass delayClass = isDelaying() ? delayClassOf(type) : TYPE_NON_DELAY;
    // News about the own user doesn't wait for a picture. What is held goes out before it, or
    // older events would arrive after it. If the value isn't a RemoteUserStatusData with the own
    // pid, this class ends in the last branch, with the presenter's delay.
    if (delayClass == TYPE_ARGUMENT_OPT_DELAY && concernsMe(value)) {
        dispatchAllEvent();
        dispatchDelayEvent(event);
    } else if (delayClass == TYPE_NON_DELAY) {
        // With the presenter 8000 ms behind and the speaker 3000 ms, a TYPE_DELAY_ADJUST_FLEXIBLE
        // event about the present speaker gets 3000 ms and one about another user 8000 ms. The
        // delays are handed over as functions, not as numbers, because they can change while an
        // event is held.
        dispatchDelayEvent(event);
    } else if (delayClass == TYPE_DELAY_ADJUST_FLEXIBLE && concernsSpeaker(value)) {
        dispatchDelayEvent(event, [this] { return streamDelays().speaker; }, DELAY_TYPE_SPEAKER);
    } else {
        dispatchDelayEvent(event, [this] { return streamDelays().presenter; }, DELAY_TYPE_PRESENTER);
    }
}

// Two values that name no user both give an empty pid, so they count as being about the same one.
bool LiveRemoteEventDispatcher::hasToFollow(const Event& later, const Event& earlier) const
{
    return tellOfTheSame(later.type(), earlier.type(), userIn(later.value()) == userIn(earlier.value()));
}

LiveRemoteEventDispatcher::StreamDelays LiveRemoteEventDispatcher::streamDelays() const
{
    return _streamDelays ? _streamDelays() : StreamDelays();
}

void LiveRemoteEventDispatcher::logQuestionnaire(const RemoteEvent& event) const
{
    // Written when the message arrives, not when the user sees the questionnaire. The second
    // figure is how far the presenter's stream is behind at that moment, or 0 for a user who isn't
    // delayed.
    LiveSession::current()->submit(
        StringUtil::substitute(LiveClientEventNames::WILL_DISPATCH_START_FORM_ENQUETE,
                               {event.value(), isDelaying() ? streamDelays().presenter : 0}));
}

void LiveRemoteEventDispatcher::onDidDisconnectSeminar()
{
    dropAllEvent();  // they belong to the seminar that is over
}

}  // namespace aulivo
