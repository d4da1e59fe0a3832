#include "business/video/LiveMovieVideoComponentModel.h"

#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveMovieServerConnectEvent.h"
#include "business/video/VideoPlayModeManager.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "net/LiveServerConnectionManager.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

using Told = VideoComponentModelEvent;

void LiveMovieVideoComponentModel::initialize()
{
    using Model = LiveMovieVideoComponentModel;
    using Connection = LiveMovieServerConnectEvent;
    using Movie = LiveMovieStatusEvent;
    VideoComponentModel::initialize();
    VideoPlayModeManager::setMovieVideoModel(share(this));
    _core = LiveCore::getInstance();
    _core->addEventListener(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS, {this, &Model::refresh});
    _control = LiveMovieControlModel::getInstance();
    _control->addEventListener(Connection::SUCCESS_CONNECT, {this, &Model::restart});  // also at each change
    _control->addEventListener(Movie::DID_SUCCESS_GET_STATUS, {this, &Model::didGetStatus});
    _control->addEventListener(Movie::DID_TERMINATE_MOVIE, {this, &Model::didTerminateMovie});
    _control->addEventListener(Movie::DID_FINISH_MOVIE, {this, &Model::didFinishMovie});
    _control->init();
    _pursuitTimer->addEventListener(Timer::timer, {this, &Model::catchUp});
    _pursuitTimer->start();
}

void LiveMovieVideoComponentModel::destroy()
{
    _pursuitTimer->stop();
    stopListening();
    _control->destroy();
    LiveRoomModel::destroy();
}

// What happens to the movie

void LiveMovieVideoComponentModel::init()
{
    _isPause = _control->status() == MoviePlayData::PAUSED;
    if (_control->status() == MoviePlayData::FINISHED)
        finish();
    else if (_control->status() != MoviePlayData::NEUTRAL)
        play();
}

void LiveMovieVideoComponentModel::restart()
{
    if (_control->status() == MoviePlayData::FINISHED)  // while its server was being connected
        return finish();
    _isPause = _control->status() == MoviePlayData::PAUSED;
    resetStream();
}

void LiveMovieVideoComponentModel::didTerminateMovie()
{
    _isPause = false;
    stop();
    clearUserData();
}

void LiveMovieVideoComponentModel::didFinishMovie()
{
    if (ns() && _isComplete)
        finish();
}

Value LiveMovieVideoComponentModel::onPlayStatus(const std::vector<Value>& arguments)
{
    if (arguments.empty() || arguments[0]["code"] != u"NetStream.Play.Complete"_s)
        return {};
    _isComplete = true;
    if (_control->status() != MoviePlayData::PLAYING)  // else the center has yet to say so
        finish();
    return {};
}

void LiveMovieVideoComponentModel::finish()
{
    if (_control->status() == MoviePlayData::FINISHED) {
        _control->noticeFinishPlayingMovie();
        report(Told::DID_PLAY_COMPLETE);
    }
    setNs(nullptr);
    _control->close();
}

/// News may have been lost, so the center is asked where the movie stands.
void LiveMovieVideoComponentModel::refresh()
{
    _refreshed = ns();
    _control->getCurrentMovieStatus();
}

void LiveMovieVideoComponentModel::didGetStatus()
{
    if (_control->status() == MoviePlayData::PLAYING || _control->status() == MoviePlayData::PAUSED) {
        const bool hasBegunAnew = ns() != _refreshed.lock();  // since the center was asked
        if (!hasBegunAnew && LiveServerConnectionManager::movie()->isConnected())
            restart();
        return;
    }
    _isPause = false;
    finish();
}

// The stream

std::shared_ptr<PlayStream> LiveMovieVideoComponentModel::createNetStream()
{
    constexpr bool isMovie = true;
    constexpr bool needAdjustedBuffer = false;
    const auto stream = LiveStreamManager::getInstance()->createDownStream(isMovie, needAdjustedBuffer);
    if (stream) {
        const Callback<Value(const std::vector<Value>&)> handler = {this, &LiveMovieVideoComponentModel::onPlayStatus};
        stream->client()->set(u"onPlayStatus"_s, handler);
    }
    return stream;
}

/// Streams belong to users, so a movie counts as one.
void LiveMovieVideoComponentModel::play()
{
    const auto& movie = _control->currentMovieData();
    if (movie && (!userData() || userData()->pid != movie->streamName)) {
        const auto user = make<UserData>();
        user->pid = movie->streamName;
        user->audioVolume.set(LiveDefine::getInstance()->defaultAudioVolume());
        setUserData(user);
    }
    VideoComponentModel::play();
}

void LiveMovieVideoComponentModel::playStream(const QString& name)
{
    _isComplete = false;
    ns()->play(name, PlayRange::recorded(_control->position()));
}

/// Soon after a dip of the line, what is due by now is held, too. Sending the server there would drop all that is
/// underway, and be late again.
void LiveMovieVideoComponentModel::catchUp()
{
    if (!ns() || _isComplete || _control->status() != MoviePlayData::PLAYING)
        return;
    const double lateSeconds = _control->position() - ns()->time();
    if (lateSeconds <= StreamPursuit::toleratedSeconds || lateSeconds > StreamPursuit::mostLeftOutSeconds)
        _pursuit.pursue(*ns(), _control->position());
    else
        StreamPursuit::leaveOut(*ns(), lateSeconds);
}

void LiveMovieVideoComponentModel::netStatusHandler(StatusEvent& event)
{
    const bool hasPicture = event.code() == u"NetStream.Buffer.Full" || event.code() == u"NetStream.Seek.Notify";
    if (hasPicture && std::exchange(_isPause, false))
        pause();
}

// What is received

/// The sound always comes, so that it can be heard again at once.
void LiveMovieVideoComponentModel::changeReceiveAudioStatus()
{
    changeSound(receiveAudio());
    report(receiveAudio() ? Told::DID_RECEIVE_AUDIO : Told::DID_UNRECEIVE_AUDIO);
}

/// The center's answer may come as late as the presenter's picture: until then the movie goes on from where it stands.
void LiveMovieVideoComponentModel::changeReceiveVideoStatus(bool isChageByUser)
{
    VideoComponentModel::changeReceiveVideoStatus(isChageByUser);
    if (!ns() || !isChageByUser)
        return;
    refresh();
    const bool isOver = _control->status() == MoviePlayData::FINISHED;  // the answer ends it, once
    if (receiveVideo() && !isOver && LiveServerConnectionManager::movie()->isConnected())
        restart();
}

}  // namespace aulivo
