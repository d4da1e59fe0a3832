/*
 * Turns the records of a scene into news for the stream models. With each clock event, advance
 * applies all records that are due and only then compares, for the movie, the sharing and the two
 * persons, what is on now with what the models were told. Another name leads to an update, a new
 * start under the same name to a seek. Jumps and scene changes drop the state of now and rebuild
 * it from the records, while what was told is kept for that comparison.
 */
#include "ondemand/video/OndemandVideoDataManager.h"

#include "data/recording/OndemandVideoStatusData.h"
#include "data/recording/OndemandVideoStatusDataForPid.h"
#include "data/recording/RecordEventConst.h"
#include "data/users/RemoteUserStatusData.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"

namespace aulivo {

using Self = OndemandVideoDataManager;
using Told = OndemandVideoDataManagerEvent;
using Code = RecordEventConst;

void OndemandVideoDataManager::initialize()
{
    using Clock = OndemandTimelineManagerEvent;
    EventSource::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener(Clock::DID_CHANGE_TIMELINE, {this, &Self::advance});
    // A jump forward begins anew as well. The replay from the scene's start makes each stream that
    // is still on news again, and without news tellOfStream and tellOfPerson would tell no seek.
    _clock->addEventListener({Clock::DID_CHANGE_SCENE, Clock::DID_SEEK_NEXT_TIMELINE, Clock::DID_SEEK_PREV_TIMELINE},
                             {this, &Self::beginAnew});
    _clock->addEventListener(Clock::DID_CHANGE_SPEED_PLAYBACK, {this, &Self::changeSpeed});
    _clock->addEventListener(Clock::DID_START_TIMELINE, {this, [this] { tell(Told::DID_START_STREAM); }});
    _clock->addEventListener(Clock::DID_PAUSE_TIMELINE, {this, [this] { tell(Told::DID_PAUSE_STREAM); }});
}

void OndemandVideoDataManager::init()
{
    initEventObserveData();
    // A fresh user has no pid, so the next stream with a name counts as another one and is told as
    // an update.
    _presenter.user = make<UserData>();
    _speaker.user = make<UserData>();
    _sharing.told.reset();
    _movie.told.reset();
}

void OndemandVideoDataManager::initEventObserveData()
{
    // What the models were told stays untouched here: told and the two users decide later between
    // an update and a seek.
    _events.beginAnew();
    _sharing.now.reset();
    _movie.now.reset();
    for (Person* person : {&_presenter, &_speaker}) {
        person->now.reset();
        person->isAVOff = person->isAudioOff = person->isVideoOff = false;
    }
}

// The clock

void OndemandVideoDataManager::beginAnew(OndemandTimelineManagerEvent& event)
{
    initEventObserveData();
    advance(event);
}

void OndemandVideoDataManager::changeSpeed(OndemandTimelineManagerEvent& event)
{
    beginAnew(event);
    _clock->start();  // who chooses a speed wants to watch
}

void OndemandVideoDataManager::advance(OndemandTimelineManagerEvent& event)
{
    const auto recording = OndemandData::getInstance();
    if (!recording->videoData)
        return;
    // Everything due is applied before anything is told. A stream that starts and ends within one
    // step is thus never announced, and of several starts only the last one is.
    while (const auto happened = _events.take(*recording->videoData, event.scene(), event.time()))
        apply(happened);

    tellOfStream(_movie, Told::DID_UPDATE_MOVIE_STREAM, Told::DID_SEEK_MOVIE_STREAM);
    // Told after the movie's update or seek, so that the pause meets the stream it belongs to.
    if (std::exchange(_isMoviePaused, false))
        tell(Told::DID_PAUSE_MOVIE_STREAM);
    tellOfStream(_sharing, Told::DID_UPDATE_SHARING_STREAM, Told::DID_SEEK_SHARING_STREAM);
    tellOfPerson(_presenter, Told::DID_UPDATE_PRESENTER_STREAM, Told::DID_SEEK_PRESENTER_STREAM,
                 Told::DID_UPDATE_PRESENTER_UID);
    tellOfPerson(_speaker, Told::DID_UPDATE_SPEAKER_STREAM, Told::DID_SEEK_SPEAKER_STREAM,
                 Told::DID_UPDATE_SPEAKER_UID);
}

// What has happened

void OndemandVideoDataManager::apply(const std::shared_ptr<OndemandEventData>& event)
{
    switch (event->eventType) {
    case Code::ADD_USER: return start(_presenter, event);
    case Code::REMOVE_USER: return _presenter.now.reset();
    case Code::ADD_AUDIENCE: return start(_speaker, event);
    case Code::REMOVE_AUDIENCE: return _speaker.now.reset();
    case Code::AV_OFF:
    case Code::AUDIO_OFF:
    // The record doesn't say whose it is, so both persons are tried; switchOff compares names and
    // ignores the one that doesn't match.
    case Code::VIDEO_OFF: switchOff(*event, _presenter); return switchOff(*event, _speaker);
    case Code::NOTICE_SHARING_CLIENTS: {
        auto sharing = std::static_pointer_cast<OndemandDesktopSharingStatusData>(event);
        _sharing.isNews = sharing->activation;
        _sharing.now = sharing->activation ? std::move(sharing) : nullptr;
        return;
    }
    case Code::CHANGE_MOVIE_STATUS: {
        auto movie = std::static_pointer_cast<OndemandMovieEventData>(event);
        _isMoviePaused = movie->isPause();
        // A neutral status ends the movie. That needs no news: tellOfStream sees that now is empty
        // while told still holds a name.
        _movie.isNews = !movie->isNeutral();
        _movie.now = movie->isNeutral() ? nullptr : std::move(movie);
        return;
    }
    default:  // pictures in place of the video have a model of their own
        return;
    }
}

void OndemandVideoDataManager::start(Person& person, const std::shared_ptr<OndemandEventData>& event)
{
    person.now = std::static_pointer_cast<OndemandVideoData>(event);
    person.isNews = true;
    // The switches belong to the stream that was on before. A new one starts with sound and
    // picture until a later record turns them off.
    person.isAVOff = person.isAudioOff = person.isVideoOff = false;
}

void OndemandVideoDataManager::switchOff(const OndemandEventData& event, Person& person) const
{
    if (!person.now)
        return;
    if (event.eventType == Code::VIDEO_OFF) {
        const auto& stream = static_cast<const OndemandVideoStatusDataForPid&>(event);
        // VIDEO_OFF names a stream, and that name depends on the play scale, as does the flag. The
        // other two records name the user instead.
        if (stream.getPid(_clock->playScale()) == person.now->streamName())
            person.isVideoOff = stream.getFlg(_clock->playScale());
        return;
    }
    const auto& user = static_cast<const OndemandVideoStatusData&>(event);
    if (user.userName == person.now->uid)
        (event.eventType == Code::AV_OFF ? person.isAVOff : person.isAudioOff) = user.flg;
}

// What the models learn of it

void OndemandVideoDataManager::tellOfStream(auto& stream, const QString& update, const QString& seek)
{
    // News is used up by this call, whichever branch follows. As told is optional, an empty name
    // still differs from nothing told, so the first start is an update even then.
    const bool isNews = std::exchange(stream.isNews, false);
    if (!stream.now) {
        if (std::exchange(stream.told, std::nullopt))
            tell(update);
    } else if (isNews && stream.told != stream.now->streamName()) {
        stream.told = stream.now->streamName();
        tell(update);
    } else if (isNews) {
        tell(seek);
    }
}

void OndemandVideoDataManager::tellOfPerson(Person& person, const QString& update, const QString& seek,
                                            const QString& uidUpdate)
{
    const bool isNews = std::exchange(person.isNews, false);
    const auto user = person.user;
    if (!person.now) {
        if (user->pid.isEmpty())
            return;
        // A new object takes the place of the old one, so whoever still holds the former user
        // keeps its data unchanged.
        person.user = make<UserData>();
        return tell(update);
    }
    if (isNews && user->pid != person.now->streamName()) {
        const auto status = make<RemoteUserStatusData>();
        status->uid = person.now->uid;
        status->pid = person.now->streamName();
        status->isAudience = true;
        status->isAVOffMode = person.isAVOff;
        status->isAudioOffMode = person.isAudioOff;
        status->isVideoOffMode = person.isVideoOff;
        // Filled before the update is told, because listeners read the user from the manager.
        user->initData(status);
        return tell(update);
    }
    // Done without news, too: the switches can change while the same stream goes on.
    user->isAVOffMode.set(person.isAVOff);
    user->isAudioOffMode.set(person.isAudioOff);
    user->isVideoOffMode.set(person.isVideoOff);
    if (!isNews)
        return;
    // The exchange returns the former uid. If the same file now belongs to someone else, the
    // models learn of the person first and of the place second.
    if (std::exchange(user->uid, person.now->uid) != person.now->uid)
        tell(uidUpdate);
    tell(seek);
}

}  // namespace aulivo
