#include "ondemand/video/OndemandVideoComponentModel.h"

#include "core/DebugTrace.h"
#include "ondemand/join/OndemandServerConnectionManager.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/media/PlayStream.h"

namespace aulivo {

using Self = OndemandVideoComponentModel;
using Told = VideoComponentModelEvent;

void OndemandVideoComponentModel::initialize()
{
    VideoComponentModel::initialize();
    _statusManager = OndemandVideoDataManager::getInstance();
    _statusManager->init();
    _statusManager->addEventListener(OndemandVideoDataManagerEvent::DID_START_STREAM, {this, &Self::didStartStream});
    _statusManager->addEventListener(OndemandVideoDataManagerEvent::DID_PAUSE_STREAM, {this, &Self::didPauseStream});
}

void OndemandVideoComponentModel::destroy()
{
    _statusManager->removeEventListenersOf(this);
    VideoComponentModel::destroy();
}

void OndemandVideoComponentModel::setUserData(const std::shared_ptr<UserData>& user)
{
    if (user || userData())
        changeUser(user);
}

bool OndemandVideoComponentModel::isStreamStart() const
{
    return userData() && !userData()->pid.isEmpty();
}

// What the manager tells

void OndemandVideoComponentModel::didUpdateStream(const OndemandVideoDataManagerEvent& event)
{
    if (!isStreamStart())
        return stop();
    _seekTimeWhenStart = event.value().isNothing() ? 0 : event.value().toNumber();
    _receivedVideo = true;
    _isRecovering = false;
    setNs(createNetStream());
    play();
}

void OndemandVideoComponentModel::didSeekStream(const OndemandVideoDataManagerEvent& event)
{
    seek(event.value().toInt32());
}

void OndemandVideoComponentModel::didStartStream()
{
    if (ns() && isStreamStart())
        ns()->resume();
}

void OndemandVideoComponentModel::didPauseStream()
{
    if (ns())
        ns()->pause();
}

void OndemandVideoComponentModel::seek(int seconds)
{
    if (!ns())
        return;
    const int second = static_cast<int>(seconds / OndemandTimelineManager::getInstance()->playScale());
    ns()->seek(second);
    const auto* file = playedFile();
    if (!file || !file->getIsWithinPlayTime(second))
        report(Told::DID_PLAY_COMPLETE);
}

void OndemandVideoComponentModel::switchSpeedStream(const std::vector<OndemandStreamData>& current,
                                                    const std::vector<OndemandStreamData>& next)
{
    QHash<QString, QString> nextFiles;
    for (std::size_t i = std::min(current.size(), next.size()); i-- > 0;)
        nextFiles[current[i].streamName] = next[i].streamName;
    const auto recording = OndemandData::getInstance();
    if (recording->videoData) {
        for (const auto& scene : recording->videoData->scene) {
            for (const auto& event : scene) {
                auto* stream = dynamic_cast<OndemandStreamEventData*>(event.get());
                if (stream)
                    stream->fileName = nextFiles.value(stream->fileName, stream->fileName);
            }
        }
    }
    _streamDatas = next;
}

const OndemandStreamData* OndemandVideoComponentModel::playedFile() const
{
    const QString name = streamName();
    const auto found =
        std::ranges::find_if(_streamDatas, [&](const OndemandStreamData& file) { return file.isPlayedAs(name); });
    return found == _streamDatas.end() ? nullptr : &*found;
}

// The stream

std::shared_ptr<PlayStream> OndemandVideoComponentModel::createNetStream()
{
    auto stream = OndemandServerConnectionManager::createOndemandStream();
    if (stream)
        prepare(*stream);
    return stream;
}

void OndemandVideoComponentModel::prepare(PlayStream& stream)
{
    constexpr double bufferSeconds = 0.3;
    const Callback<Value(const std::vector<Value>&)> handler = {this, &Self::onPlayCompleteHandler};
    stream.client()->set(u"onPlayStatus"_s, handler);
    stream.setBufferTime(bufferSeconds);
}

Value OndemandVideoComponentModel::onPlayCompleteHandler(const std::vector<Value>& arguments)
{
    if (ns() && !arguments.empty() && arguments[0]["code"] == u"NetStream.Play.Complete"_s)
        report(Told::DID_PLAY_COMPLETE);
    return {};
}

void OndemandVideoComponentModel::netStatusOnPlayingNetStreamHandler(StatusEvent& event)
{
    VideoComponentModel::netStatusOnPlayingNetStreamHandler(event);
    if (event.code() == u"NetStream.Play.Start" && ns())
        began();
}

void OndemandVideoComponentModel::began()
{
    applyReceiveAudio();
    applyReceiveVideo();
    if (const double start = std::exchange(_seekTimeWhenStart, 0); start > 0)
        ns()->seek(start);
}

/// A seek that the server refuses leaves the stream behind. All streams rest until this one does, and are sent to the
/// clock's time again.
void OndemandVideoComponentModel::netStatusHandler(StatusEvent& event)
{
    if (event.code() == u"NetStream.Pause.Notify" && std::exchange(_isRecovering, false)) {
        _statusManager->seek();
    } else if (event.code() == u"NetStream.InvalidArg" && ns()) {
        DebugTrace::sendLog(u"[OndemandVideoComponentModel] refused: "_s + streamName());
        _isRecovering |= _statusManager->isPlaying();  // another refusal may follow before the stream rests
        _statusManager->pause();
    }
}

void OndemandVideoComponentModel::changeReceiveAudioStatus()
{
    changeSound(receiveAudio());
    report(receiveAudio() ? Told::DID_RECEIVE_AUDIO : Told::DID_UNRECEIVE_AUDIO);
}

void OndemandVideoComponentModel::changeReceiveVideoStatus(bool isChageByUser)
{
    VideoComponentModel::changeReceiveVideoStatus(isChageByUser);
    const auto clock = OndemandTimelineManager::getInstance();
    if (std::exchange(_receivedVideo, receiveVideo()) == receiveVideo() || !ns() || ns()->time() == 0 ||
        !clock->isPlaying())
        return;
    const double position = getCurrentNetStreamTime(clock->currentTime());
    if (position <= 0)
        return;
    if (receiveVideo())
        _statusManager->dispatchWillSeekStream();
    seek(static_cast<int>(position));
    if (receiveVideo())
        _statusManager->dispatchDidSeekStream();
}

}  // namespace aulivo
