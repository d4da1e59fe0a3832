/*
 * Keeps the last told state of the movie together with the clock time at which it was told, and
 * derives the playing second, the server connection and the status events from it. News enters
 * through setCurrentMovieData, and answers to the model's own question through didGetStatus; both
 * store it and leave the consequences to apply. Until init has run, and again once the seminar is
 * being left, news is stored but connects nothing. Commands of hosts go out through order, and the
 * center's numbers come back through resultHandlers to tellResult.
 */
#include "business/video/LiveMovieControlModel.h"

#include "business/video/LiveMovieAudienceFinishEvent.h"
#include "business/video/LiveMovieServerConnectEvent.h"
#include "business/video/LiveMovieServerRequestResultEvent.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/join/ConnectLiveMovieAction.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/KeepAliveObserver.h"
#include "net/NetworkWatch.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/object/Error.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Random.h"

namespace aulivo {
namespace {

using Connection = LiveMovieServerConnectEvent;
using Result = LiveMovieServerRequestResultEvent;

std::shared_ptr<LiveServerConnectionManager> movieServer()
{
    return LiveServerConnectionManager::movie();
}

/// The position goes on by itself.
bool isNews(const MoviePlayData& movie, const std::shared_ptr<MoviePlayData>& known)
{
    // For the same stream playing on, an offset of 5000 against a known 65000 is therefore no
    // news; a pause, another stream or a changed presenter flag is.
    return !known || movie.status != known->status || movie.streamName != known->streamName ||
           movie.withPresenterVideo != known->withPresenterVideo;
}

constexpr int isOperating = -9;  ///< the center is still busy with an earlier command: nothing to tell

/// Whoever brought an unknown code has more to do, so nothing is thrown.
void complain(const QString& text)
{
    UncaughtErrors::report(std::make_exception_ptr(Error(text)));
}

}  // namespace

void LiveMovieControlModel::initialize()
{
    ComponentModel::initialize();
    defaultCenter()->addObserver({this, [this] { willDisconnectSeminar(); }},
                                 SeminarSDKNotificationNames::nWillDisconnectSeminar);
    _connectAction = make<ConnectLiveMovieAction>();
    _connectAction->addEventListener(ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_MOVIE_SERVER,
                                     {this, &LiveMovieControlModel::didConnect});
    _connectAction->addEventListener(ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_MOVIE_SERVER,
                                     {this, &LiveMovieControlModel::didNotConnect});
    movieServer()->addEventListener(ConnectionManagerEvent::ILLEGAL_CLOSE, {this, &LiveMovieControlModel::didLose});
    const auto news = LiveRemoteEventDispatcher::getInstance();
    news->addEventListener(RemoteEvent::SUCCESS_GET_CURRENT_MOVIE_STATUS, {this, &LiveMovieControlModel::didGetStatus});
    news->addEventListener(RemoteEvent::NOTICE_FINISH_PLAYING_MOVIE,
                           {this, &LiveMovieControlModel::didFinishForAudience});
    // The timer fires once per start, after the delay that checkPosition sets.
    _question->addEventListener(Timer::timer, {this, &LiveMovieControlModel::getCurrentMovieStatus});
    _center = LiveServerConnectionManager::center();
    // What it told meanwhile comes late, and with it the movie's place.
    _center->addEventListener(KeepAliveObserver::DID_KEEP_ALIVE_RECOVER,
                              {this, &LiveMovieControlModel::getCurrentMovieStatus});
    // Result handlers are kept by command, so destroy walks the same list to take them off again.
    for (const auto& [command, handler] : resultHandlers())
        _center->addResultHandler(command, handler);
}

void LiveMovieControlModel::destroy()
{
    // This may be its second run, after the notification of the leave, so whatever is added to it
    // has to bear being repeated.
    willDisconnectSeminar();
    for (const auto& [command, handler] : resultHandlers())
        _center->removeResultHandler(command, handler);
    LiveRoomModel::destroy();
}

/// News that were held back still come during the leave, and must not connect anything any more.
void LiveMovieControlModel::willDisconnectSeminar()
{
    // With the flag down, setCurrentMovieData and didGetStatus still store what they are given but
    // stop short of apply and connect.
    _isInitialized = false;
    _question->stop();
    _keeper.reset();
    _connectAction->destroy();
}

// Where the movie stands

int LiveMovieControlModel::status() const
{
    return _movie ? _movie->status : MoviePlayData::NEUTRAL;
}

// The told offset plus, only while playing, the time since it was told: offset 12000 told 3000 ms
// ago gives second 15, but 12 when paused. A negative offset counts as 0 until it has been made up
// for. The movie's duration sets no upper limit here.
double LiveMovieControlModel::position() const
{
    const double goneMs = status() == MoviePlayData::PLAYING ? clock::now() - _movieSinceMs : 0;
    return _movie ? std::max((_movie->offset + goneMs) / 1000, 0.0) : 0;
}

/// Each change of the room tells where the movie is, too, and is behind when it was held up on its way.
bool LiveMovieControlModel::goesOnAs(const MoviePlayData& told) const
{
    constexpr double tolerableSeconds = 1;
    // With the position at 59.5, a told second 60 is within the tolerance and counts as going on,
    // while 62 is a jump ahead and is taken over. A pause never counts as going on.
    return told.isPlay() && !isNews(told, _movie) && told.offset / 1000 <= position() + tolerableSeconds;
}

void LiveMovieControlModel::setCurrentMovieData(const std::shared_ptr<MoviePlayData>& movie)
{
    // Returning before the clock is read keeps the stored offset and its time a pair; renewing
    // only the time would throw the position back.
    if (_movie && (_movie->equal(*movie) || goesOnAs(*movie)))
        return;
    _movie = movie;
    _movieSinceMs = clock::now();
    _question->stop();  // it was about what has ended
    if (!_isInitialized)
        return;
    // The connection and the listeners come first, since the question to the center only corrects
    // the place later.
    apply();
    if (movie->isPlay())
        checkPosition();
}

/// News that were held up tell where the movie was. Where nobody was to be heard, the whole audience has to ask, but
/// not all at the same moment.
void LiveMovieControlModel::checkPosition()
{
    constexpr double longestWaitMs = 8000;
    const auto network = LiveCore::getInstance()->network();
    // While news is held up, the place just told is already doubtful, so the center is asked at
    // once instead of after a random wait.
    if (network->holdsUpNews())
        return getCurrentMovieStatus();
    if (!network->mayHoldUpNews())
        return;
    // A draw of 0.25 waits 2000 ms. Newer movie data stops the timer, and so does any question
    // asked in the meantime.
    _question->setDelay(random::next() * longestWaitMs);
    _question->restart();
}

// Tells a movie that was stored earlier right away, so listeners have to be registered before this
// is called.
void LiveMovieControlModel::init()
{
    if (_movie)
        apply();
    _isInitialized = true;
}

void LiveMovieControlModel::apply()
{
    using Told = LiveMovieStatusEvent;
    static const QHash<int, QString> events = {{MoviePlayData::NEUTRAL, Told::DID_TERMINATE_MOVIE},
                                               {MoviePlayData::PAUSED, Told::DID_PAUSE_MOVIE},
                                               {MoviePlayData::FINISHED, Told::DID_FINISH_MOVIE},
                                               {MoviePlayData::PLAYING, Told::DID_START_MOVIE}};
    // Connecting can dispatch an event whose listener changes _movie, so the copy makes sure that
    // the status told below is the one that was acted upon.
    const auto movie = _movie;
    // A finished movie neither opens nor closes the connection: the player may still have the last
    // seconds to show, and calls close itself when it is through. The connection is dealt with
    // before the status is told, so with a server already connected SUCCESS_CONNECT precedes
    // DID_START_MOVIE.
    if (movie->isNeutral())
        close();
    else if (movie->isPause() || movie->isPlay())
        connect();
    if (events.contains(movie->status))
        dispatchEvent(make<Told>(events[movie->status], movie));
    else
        complain(u"inavlid movie status code from 'changeMovieStatus'."_s);
}

/// What it brings may have been told before, without having got here.
void LiveMovieControlModel::didGetStatus(const RemoteEvent& event)
{
    const auto movie = MoviePlayData::createDataByLiveArray(event.value());
    // Unlike in setCurrentMovieData, the place is taken over even when it lies behind the reckoned
    // one, because this answer is what corrects it.
    const auto known = std::exchange(_movie, movie);
    _movieSinceMs = clock::now();
    // The status can be unchanged while the server has gone; then only the connection is made
    // anew, and the start or pause isn't told twice.
    const bool isLost = (movie->isPlay() || movie->isPause()) && !movieServer()->isConnected();
    if (_isInitialized && isNews(*movie, known))
        apply();
    else if (_isInitialized && isLost)
        connect();
    // Told even when nothing has changed or init hasn't run, as whoever asked waits for it.
    dispatchEvent(make<LiveMovieStatusEvent>(LiveMovieStatusEvent::DID_SUCCESS_GET_STATUS, _movie));
}

// The connection

void LiveMovieControlModel::connect()
{
    // SUCCESS_CONNECT is dispatched again without a new connection, because the player takes it as
    // the sign to restart its stream for the changed movie.
    if (movieServer()->isConnected())
        return (void)dispatchEvent(make<Connection>(Connection::SUCCESS_CONNECT));
    // One keeper serves until close or the leave drops it; later calls only urge it to connect
    // now.
    if (!_keeper) {
        _keeper = LiveCore::getInstance()->network()->keep(movieServer(),
                                                           {_connectAction.get(), &ConnectLiveMovieAction::run});
        _keeper->triesAllWays = true;
        _keeper->secondsOfSilence = [] { return LiveStreamManager::secondsOfSilence(ConnectionType::MOVIE); };
    }
    _keeper->connectNow();
}

void LiveMovieControlModel::close()
{
    // Dropped before the server is closed, so that didLose finds no keeper that could bring the
    // connection back.
    _keeper.reset();
    _connectAction->destroy();
    movieServer()->close();
}

void LiveMovieControlModel::didConnect()
{
    // The keeper is used unchecked here and in didNotConnect: wherever it is dropped, the connect
    // action has to be destroyed along with it. It hears the outcome before the listeners do, so
    // they meet it up to date.
    _keeper->connected();
    dispatchEvent(make<Connection>(Connection::SUCCESS_CONNECT));
}

void LiveMovieControlModel::didNotConnect()
{
    _keeper->lost();
    dispatchEvent(make<Connection>(Connection::ERROR_CONNECT));
}

void LiveMovieControlModel::didLose()
{
    // There is none before the first connect or after close; the loss is told all the same.
    if (_keeper)
        _keeper->lost();
    dispatchEvent(make<Connection>(Connection::ILLEGAL_CLOSE));
}

// What hosts command

void LiveMovieControlModel::order(const QString& command, const ConnectionProxy::Arguments& arguments)
{
    // For anybody but a host the command is dropped silently, and no result event follows.
    if (MyUserData::getInstance()->asHost())
        _center->calling(command, arguments);
}

void LiveMovieControlModel::playMovie(const QString& movieFileHash, double durationMilliSec, bool withPresenterVideo,
                                      double offsetMilliSec)
{
    // The center gets one argument, a list, in which the order of the four values counts.
    order(u"playMovie"_s, {Value::list({movieFileHash, durationMilliSec, withPresenterVideo, offsetMilliSec})});
}

void LiveMovieControlModel::startSeminarAndMovie(const QString& movieFileHash, double durationMilliSec,
                                                 bool withPresenterVideo, double offsetMilliSec, bool publish, bool rec)
{
    // Both flags follow the list as arguments of their own instead of being part of it.
    order(u"startSeminarAndMovie"_s,
          {Value::list({movieFileHash, durationMilliSec, withPresenterVideo, offsetMilliSec}), publish, rec});
}

void LiveMovieControlModel::pauseMovie(double offsetMilliSec)
{
    order(u"pauseMovie"_s, {Value::list({offsetMilliSec})});
}

void LiveMovieControlModel::stopMovie()
{
    order(u"stopMovie"_s);
}

// Turns a result number into an event by the command's own table. For didStart, -3 becomes
// PLAY_ERROR_INVALID_DURATION, -9 is passed over in silence, and -7, being in no table, is
// reported as an error without an event.
void LiveMovieControlModel::tellResult(const QHash<int, QString>& events, const Answer& answer,
                                       const QString& complaint)
{
    const int code = answer.value.toInt32();
    if (events.contains(code))
        dispatchEvent(make<Result>(events[code]));
    else if (code != isOperating)
        complain(complaint);
}

std::vector<std::pair<QString, LiveMovieControlModel::ResultHandler>> LiveMovieControlModel::resultHandlers()
{
    using Model = LiveMovieControlModel;
    // A new command needs its entry here, or its answer reaches no handler of this model.
    return {{u"playMovie"_s, {this, &Model::didStart}},
            {u"startSeminarAndMovie"_s, {this, &Model::didStart}},
            {u"pauseMovie"_s, {this, &Model::didPause}},
            {u"stopMovie"_s, {this, &Model::didStop}}};
}

void LiveMovieControlModel::didStart(const Answer& answer)
{
    static const QHash<int, QString> events = {{1, Result::PLAY_SUCCESS},
                                               {-1, Result::PLAY_ERROR_INVALID_HASH},
                                               {-2, Result::PLAY_ERROR_ALREADY_PLAYED},
                                               {-3, Result::PLAY_ERROR_INVALID_DURATION},
                                               {-4, Result::PLAY_ERROR_EXISTS_SPEAKER},
                                               {-5, Result::PLAY_ERROR_DURING_SHARING},
                                               {-6, Result::PLAY_ERROR_NOT_PUBLISHING}};
    // Answers to startSeminarAndMovie come here too, so this complaint may be about either
    // command.
    tellResult(events, answer, u"inavlid movie start result code from 'playMovie'."_s);
}

void LiveMovieControlModel::didPause(const Answer& answer)
{
    // The same number means something else for each command, here -1 for a movie that isn't
    // playing, hence a table for each.
    static const QHash<int, QString> events = {{1, Result::PAUSE_SUCCESS}, {-1, Result::PAUSE_ERROR_NOT_PLAYING}};
    tellResult(events, answer, u"inavlid movie pause result code from 'pauseMovie'."_s);
}

void LiveMovieControlModel::didStop(const Answer& answer)
{
    static const QHash<int, QString> events = {{1, Result::STOP_SUCCESS}, {-1, Result::STOP_ERROR_ALREADY_STOPPED}};
    tellResult(events, answer, u"inavlid movie stop result code from 'stopMovie'."_s);
}

// Who has seen it

void LiveMovieControlModel::getCurrentMovieStatus()
{
    // A question still waiting for its random moment would only ask the same again.
    _question->stop();
    _center->calling(u"getCurrentMovieStatus"_s);
}

void LiveMovieControlModel::requestFinishPlayingMovieStatus()
{
    _center->calling(u"getFinishPlayingMovieStatus"_s);
}

void LiveMovieControlModel::noticeFinishPlayingMovie()
{
    const auto me = MyUserData::getInstance();
    // Hosts and observers are left out, so they don't add to the number of those who have
    // finished.
    if (me->asAudience() && !me->isObserver())
        _center->calling(u"noticeFinishPlayingMovie"_s, {Value::list({LiveDefine::getInstance()->seminarUserID()})});
}

void LiveMovieControlModel::didFinishForAudience(const RemoteEvent& event)
{
    using Told = LiveMovieAudienceFinishEvent;
    const Value& counts = event.value();
    // A list of 12 and 40 tells that 12 of 40 have finished; anything that is no list or has fewer
    // than two entries is ignored.
    if (counts.isList() && counts.size() > 1)
        dispatchEvent(make<Told>(Told::NOTICE_FINISH_PLAYING_MOVIE, counts[0].toInt32(), counts[1].toInt32()));
}

}  // namespace aulivo
