/*
 * Turns what the servers report into the state of the room and of the models. `initialize` only
 * registers reactions; afterwards the dispatcher's events drive everything: small events set
 * single values, while a room status sets nearly all of them at once. Changes of the room then
 * come back as property events, of which a chosen set goes on to the LiveCore. The last room
 * status is kept until the seminar disconnects, because the layout and a running movie are treated
 * differently on the first status than on later ones.
 */
#include "foundation/LiveRoomUpdater.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "core/NotificationCenter.h"
#include "core/TimeAdjuster.h"
#include "data/LiveRemoteEventUtil.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "data/users/RemoteUserEventData.h"
#include "data/users/RemoteUserStatusData.h"
#include "data/users/UserDataPropertyChangeEvent.h"
#include "data/video/AlertDisruptionPresenterData.h"
#include "data/wire.h"
#include "foundation/AlertDisruptionPresenterEvent.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveModels.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "foundation/video/LiveStreamObserver.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

using Room = LiveRoomDataManager;

std::shared_ptr<Room> room()
{
    // Asked for at each use, so the reactions below needn't capture the room.
    return Room::getInstance();
}

/// Types: one or, in braces, several.
template <class Types = QStringList>
void listen(LiveRoomUpdater* updater, const Types& types, const std::function<void(RemoteEvent&)>& reaction)
{
    // A braced list gives the template nothing to deduce, so Types falls back to QStringList; a
    // single type is deduced and handed over as it is.
    LiveRemoteEventDispatcher::getInstance()->addEventListener(types, {updater, reaction});
}

/// How much later than the center's news the audience sees the presenter; its own stream is still to come.
double expectedDelayMs()
{
    // Zero means no waiting: for those who don't listen, before the settings exist, and when the
    // seminar has no additional buffer time.
    const auto define = LiveDefine::getInstance();
    if (!MyUserData::getInstance()->isListening() || !define || define->additionalBufferTime() == 0)
        return 0;
    const bool isOnCdn = LiveRelayConfiguration::getInstance()->useAkamai();
    // Both parts are in seconds and the result is in milliseconds: 2 s of buffer and 1.5 s of
    // composition would give 3500.
    return (LiveStreamManager::liveAudienceDefaultBufferTime() + LiveStreamObserver::serverCompositionSec(isOnCdn)) *
           1000;
}

std::uint32_t countIn(const Value& value)
{
    // Text without a leading integer counts as 0, so a malformed message shows an empty count
    // instead of keeping the old one.
    return Value(numbers::leadingInteger(value.toText()).value_or(0)).toUInt32();
}

}  // namespace

void LiveRoomUpdater::initialize()
{
    followSeminar();
    followPresenter();
    followCounts();
    followModels();
    passOnRoomChanges();
    MyUserData::getInstance()->addEventListener(UserDataPropertyChangeEvent::DID_CHANGE_ROLE,
                                                {this, &LiveRoomUpdater::onDidChangeRole});
    NotificationCenter::getDefaultCenter()->addObserver({this, &LiveRoomUpdater::onDidDisconnectSeminar},
                                                        SeminarSDKNotificationNames::nDidDisconnectSeminar);
}

// What servers tell

void LiveRoomUpdater::followSeminar()
{
    using E = RemoteEvent;
    // These go to the core's listeners unchanged; neither the room nor the models react here.
    listen(this,
           {E::WILL_COERCION_EXIT, E::WILL_END_SEMINAR, E::ACCEPT_MESSAGE, E::CALLED_NOT_EXIST_USER,
            E::CALLED_MOBILE_USER},
           [this](RemoteEvent& event) { _core.passOn(event); });
    // Unlike the announcements above, these close the session; the event goes along to say why.
    listen(this, {E::COERCION_EXIT, E::END_SEMINAR},
           [this](RemoteEvent& event) { _core.closeFromServer(share(&event)); });
    listen(this, E::REJECTED_BY_MULTI_LOGIN, [this](RemoteEvent& event) {
        // Logged first, while the session is still open.
        ClientEventLogger::submit(event.type());
        _core.closeFromServer(share(&event));
    });
    listen(this, E::UPDATE_RECORDING_MODE, [](RemoteEvent& event) { room()->recording.set(event.value().truth()); });
    listen(this, E::UPDATE_ROOM_STATUS, [this](RemoteEvent& event) { onChangeRoomStatus(event); });
}

void LiveRoomUpdater::followPresenter()
{
    using E = RemoteEvent;
    // A message without a readable presenter counts as nobody on air, so publishing becomes false.
    listen(this, E::UPDATE_PRESENTER, [](RemoteEvent& event) {
        const auto presenter = event.record<RemoteUserStatusData>();
        room()->publishing.set(presenter && presenter->isPublishing);
    });
    listen(this, E::START_PUBLISHING, [](RemoteEvent&) { room()->publishing.set(true); });
    // A presenter who drops out sends no regular end, so the exceptional logout has to clear the
    // flag as well.
    listen(this, {E::END_PUBLISHING, E::PRESENTER_EXCEPTIONAL_LOGOUT},
           [](RemoteEvent&) { room()->publishing.set(false); });

    // Only the source of the presenter's stream changes; whether the presenter is on air is left
    // to the events above.
    listen(this, E::END_PUBLISHING_ON_FMLE, [](RemoteEvent&) {
        if (const auto presenter = UserList::getInstance()->presenter())
            presenter->useExternalStreamSource.set(false);
    });
    // Anything but a record is ignored and leaves both the stream count and the key as they were.
    listen(this, E::UPDATE_FMLE_ORIGIN, [](RemoteEvent& event) {
        if (!event.value().isRecord())
            return;
        // Set before the key, whose change is announced, so that a listener to the key already
        // finds the new count.
        MyUserData::getInstance()->setPresentersMultiBitrateLength(
            wire::count(event.value()["length"], limits::encoderStreams));
        room()->fmleOriginKey.set(wire::text(event.value()["id"]));
    });
    // Without a readable notice the flag keeps its value; it isn't taken as false.
    listen(this, E::ACCEPT_NOTICE_RECONVERT_PRESENTER_STREAM, [](RemoteEvent& event) {
        if (const auto notice = event.record<RemoteUserEventData>())
            room()->reconvertingPresenterVideo.set(notice->mode);
    });

    using Disruption = AlertDisruptionPresenterEvent;
    // Pairs each server event with the local event that the core's listeners get for it.
    const std::pair<QString, QString> disruptions[] = {
        {E::ACCEPT_ALERT_DISRUPTION_PRESENTER, Disruption::DID_ALERT_DISRUPTION_PRESENTER},
        {E::ACCEPT_WARNING_DISRUPTION_PRESENTER, Disruption::DID_WARNING_DISRUPTION_PRESENTER},
        {E::ACCEPT_RECOVER_DISRUPTION_PRESENTER, Disruption::DID_RECOVER_DISRUPTION_PRESENTER},
    };
    for (const auto& [type, told] : disruptions) {
        // The array ends with this method, so the reaction takes its own copy of the type to tell.
        listen(this, type, [this, told = told](RemoteEvent& event) {
            if (const auto disruption = event.record<AlertDisruptionPresenterData>())
                _core.dispatchEvent(make<Disruption>(told, disruption->targetPid));
        });
    }
}

void LiveRoomUpdater::followCounts()
{
    listen(this, RemoteEvent::UPDATE_REQUEST_TO_BE_SPEAKER_USERS_LENGTH,
           [](RemoteEvent& event) { room()->requestingRemarkAudienceLength.set(countIn(event.value())); });
    // Here the count is the first element of a list, whereas the number of waiting speakers above
    // is the value itself.
    listen(this, RemoteEvent::UPDATE_AUDIENCE_USERS_LENGTH,
           [](RemoteEvent& event) { room()->audienceLength.set(countIn(event.value()[0])); });
}

void LiveRoomUpdater::followModels()
{
    using E = RemoteEvent;
    // The models are looked up when the event comes, not now, so the reaction reaches those that
    // are current then.
    listen(this, E::UPDATE_ELAPSED_TIME,
           [](RemoteEvent& event) { LiveModels::current()->setElapsedTime(event.value().toNumber()); });
    listen(this, E::UPDATE_SHARING_ACTIVATION, [](RemoteEvent& event) {
        LiveModels::current()->setDesktopSharing(event.record<DesktopSharingStatusData>());
    });
    listen(this, E::COMPLETE_CONNECT_TO_WB, [](RemoteEvent& event) {
        if (event.value().isRecord())
            LiveModels::current()->setWhiteboardId(event.value()["id"]);
    });
    listen(this, E::CHANGE_MOVIE_STATUS, [this](RemoteEvent& event) { changeMovieStatus(event); });
}

void LiveRoomUpdater::onChangeRoomStatus(RemoteEvent& event)
{
    // A status that can't be read changes nothing, and the last good one stays for comparison.
    const auto status = event.record<LiveRemoteRoomStatusData>();
    if (!status)
        return;
    // Comes before the room's values, so that listeners to their changes already work with the
    // adjusted time.
    TimeAdjuster::setStandardTime(status->standardTime);

    const auto room = Room::getInstance();
    // The values are set one after another: a listener that reacts at once to an early one still
    // finds the old values in those further down.
    room->recording.set(status->isRecording);
    room->audienceRemarkPermission.set(status->audienceRemarkPermission);
    room->isPerticipantsLengthOpened.set(status->isPerticipantsLengthOpened);
    room->isQuickEnqueteOpened.set(status->isQuickEnqueteOpened);
    room->linkPermission.set(status->linkPermission);
    room->printPermission.set(status->printPermission);
    room->selectedResearchKey.set(status->selectedResearchKey);
    room->socialStreamPermission.set(status->socialStreamPermission);
    room->fmleOriginKey.set(status->fmleOriginKey);
    room->disabledPresenterAV.set(status->disablePresenterAV);
    room->reconvertingPresenterVideo.set(status->retranscodingPresenterVideo);
    room->standardTime.set(status->standardTime);
    room->audioSeminarMode.set(status->audioSeminarMode);
    room->disabledPresenterAudio.set(status->disablePresenterAudio);
    // Compares with the previous status, which is why `_currentStatus` is replaced only at the
    // end.
    if (setsAssignedInterface(*status))
        room->assignedInterface.set(status->assignedInterface);

    const auto models = LiveModels::current();
    models->setChatStatus(status->sendChatPermission, status->isChatClosed);
    // Only the first status of a seminar can join a movie late, and only with the presenter off
    // air and the movie playing. Otherwise the models get the movie at once.
    if (!_currentStatus && !room->publishing() && status->movieData->isPlay())
        joinMovie(*status->movieData);
    else
        models->setMovie(status->movieData);
    models->setPresenterAvatar(status->presenterVideoAvatar);
    _currentStatus = status;
}

/// The layout that a member of the audience has chosen outlives changes of other things. Who sends the same status
/// again insists on the layout.
bool LiveRoomUpdater::setsAssignedInterface(const LiveRemoteRoomStatusData& status) const
{
    // Say the last status had layout 2 and the user then chose 5. A status that only starts the
    // recording still says 2 and leaves the 5 alone; one that says 3 sets 3. An exact repetition
    // sets 2 again, and since this property announces every set, the user's view returns to 2.
    return !_currentStatus || status.isRepetitionOf(*_currentStatus) ||
           status.assignedInterface != _currentStatus->assignedInterface;
}

/// Who joins must not be ahead of those who have heard of the movie with the presenter's delayed picture.
void LiveRoomUpdater::joinMovie(const MoviePlayData& movie)
{
    // Has the shape that `changeMovieStatus` reads: a list whose first element is the movie's own
    // list. With four elements it is too short to cause a notice of finished players.
    const Value status = Value::list({movie.streamName, movie.status, movie.offset, movie.withPresenterVideo});
    // The delay is passed as a function, not as a number. The event then takes the usual path
    // through the listener for CHANGE_MOVIE_STATUS.
    LiveRemoteEventDispatcher::getInstance()->dispatchDelayEvent(
        make<RemoteEvent>(RemoteEvent::CHANGE_MOVIE_STATUS, Value::list({status})), expectedDelayMs,
        LiveRemoteEventUtil::DELAY_TYPE_PRESENTER);
}

void LiveRoomUpdater::changeMovieStatus(RemoteEvent& event)
{
    const Value movie = event.value()[0];
    if (!movie.isList())
        return;
    LiveModels::current()->setMovie(MoviePlayData::createDataByLiveArray(movie));
    // Positions in the movie's list. Both must exist, so a host is told of finished players only
    // from five elements on.
    constexpr int finishedAt = 3;
    constexpr int totalAt = 4;
    if (MyUserData::getInstance()->asHost() && movie.size() > totalAt)
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(
            RemoteEvent::NOTICE_FINISH_PLAYING_MOVIE, Value::list({movie[finishedAt], movie[totalAt]})));
}

// Changes of the room and of the own role

void LiveRoomUpdater::passOnRoomChanges()
{
    using Changed = LiveRoomDataPropertyChangeEvent;
    const auto room = Room::getInstance();
    room->addEventListener(Changed::DID_CHANGE_ASSIGNED_INTERFACE,
                           {this, &LiveRoomUpdater::onDidChangeAssignedInterface});
    // Runs on closing as well as on opening; the new value isn't looked at here.
    room->addEventListener(Changed::DID_CHANGE_PERTICIPANTS_LENGTH_OPENED,
                           {this, [] { LiveModels::current()->start(LiveModels::Model::AudienceLengthUpdater); }});
    // Types missing from this list, such as those for the standard time or the encoder's key,
    // don't reach the core's listeners this way.
    room->addEventListener(
        {Changed::DID_CHANGE_LOGINED, Changed::DID_CHANGE_PUBLISHING, Changed::DID_CHANGE_RECORDING,
         Changed::DID_CHANGE_KEEP_ALIVE, Changed::DID_CHANGE_RECEIVING, Changed::DID_CHANGE_ASSIGNED_INTERFACE,
         Changed::DID_CHANGE_AUDIENCE_LENGTH, Changed::DID_CHANGE_AUDIENCE_REMARK_PERMISSION,
         Changed::DID_CHANGE_PERTICIPANTS_LENGTH_OPENED, Changed::DID_CHANGE_QUICK_ENQUETE_OPENED,
         Changed::DID_CHANGE_LINK_PERMISSION, Changed::DID_CHANGE_PRINT_PERMISSION,
         Changed::DID_CHANGE_REQUESTING_REMARK_AUDIENCE_LENGTH, Changed::DID_CHANGE_SELECTED_RESEARCH_KEY,
         Changed::DID_CHANGE_SOCIAL_STREAM_PERMISSION},
        {this, [this](Event& event) { _core.passOn(event); }});
}

void LiveRoomUpdater::onDidChangeAssignedInterface(PropertyChangeEvent& event)
{
    // Hosts keep their own layout; for them the number is only what they have assigned to the
    // audience.
    if (MyUserData::getInstance()->asAudience())
        LiveModels::current()->setLayout(event.newValue().toUInt32());
}

/// A speaker's streams need other buffers.
void LiveRoomUpdater::onDidChangeRole()
{
    // Asks for the role after the change, so ceasing to speak doesn't refresh the streams here.
    if (MyUserData::getInstance()->isSpeaker())
        _core.startRefreshStreams();
}

void LiveRoomUpdater::onDidDisconnectSeminar()
{
    // Makes the next status a first one again: it sets the layout in any case and may join a
    // running movie.
    _currentStatus = nullptr;
}

}  // namespace aulivo
