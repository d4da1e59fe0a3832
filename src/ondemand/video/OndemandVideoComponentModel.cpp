/*
 * Keeps one recorded stream in step with the clock. didUpdateStream makes and plays a new stream,
 * didSeekStream moves the present one, and both end in followRest, which resumes or pauses it as
 * the clock does. Until the server's start status reaches began(), _hasBegun is false and holds
 * back seek and catchUp; began() then makes up for the time that has passed. Two scales of time
 * are in use: currentSecond counts at normal speed, dueSecond in the played file.
 */
#include "ondemand/video/OndemandVideoComponentModel.h"

#include "core/DebugTrace.h"
#include "net/video/StreamingConsts.h"
#include "ondemand/join/OndemandServerConnectionManager.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

using Self = OndemandVideoComponentModel;
using Told = VideoComponentModelEvent;

namespace {

constexpr double closeEnoughSeconds = 0.5;  // a new start would take as long
constexpr double mostLeftOutSeconds = 4;
// catchUp hands leaveOut delays of up to this many seconds, so the limit over there must not be
// lower.
static_assert(mostLeftOutSeconds <= StreamPursuit::mostLeftOutSeconds);

}  // namespace

void OndemandVideoComponentModel::initialize()
{
    VideoComponentModel::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _statusManager = OndemandVideoDataManager::getInstance();
    _statusManager->init();
    _statusManager->addEventListener(OndemandVideoDataManagerEvent::DID_START_STREAM, {this, &Self::didStartStream});
    _statusManager->addEventListener(OndemandVideoDataManagerEvent::DID_PAUSE_STREAM, {this, &Self::didPauseStream});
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

void OndemandVideoComponentModel::didUpdateStream()
{
    if (!isStreamStart())
        return stop();
    // createNetStream also clears _hasBegun by way of prepare, so nothing seeks in the new stream
    // before the server has started it.
    setNs(createNetStream());
    // The file is played from its beginning. If the clock stands within the first half second of
    // it, any lag that shows up later comes from waiting for the answer, not from a wrong place.
    _isJustLate = currentSecond() <= closeEnoughSeconds;
    play();
    _receivedVideo = receiveVideo();
    followRest();
}

/// Where the clock waits for the streams, they stand there already, or have run into silence. Servers hang up on who
/// asks for something while all that they have sent is stuck.
void OndemandVideoComponentModel::didSeekStream()
{
    _isJustLate = false;
    if (_clock->isWaiting()) {
        if (ns())
            ns()->goBackInSilence(dueSecond());
        return;
    }
    // seek divides by the play scale itself, so it gets the second at normal speed. With dueSecond
    // the division would be done twice.
    if (!isWhereASeekLeads())
        seek(static_cast<int>(currentSecond()));
    followRest();
}

/// As where a new scene goes on in the same file: all that is held would be lost. Seeks lead to whole seconds.
bool OndemandVideoComponentModel::isWhereASeekLeads() const
{
    constexpr double mostAhead = 0.3;
    const double second = dueSecond();
    // With 60 due, a stream at 60.2 is left alone and one at 60.3 is sent back. Behind the due
    // second the tolerance is that of StreamPursuit.
    return isInFile(second) && ns() && ns()->isReady() && ns()->time() < second + mostAhead &&
           ns()->time() > second - StreamPursuit::toleratedSeconds;
}

void OndemandVideoComponentModel::followRest()
{
    if (_clock->isPlaying())
        didStartStream();
    else
        didPauseStream();
}

void OndemandVideoComponentModel::didStartStream()
{
    // A kind of stream that stands still while the clock runs is paused even when a start is
    // announced.
    if (standsStill())
        return didPauseStream();
    if (ns() && isStreamStart())
        ns()->resume();
}

void OndemandVideoComponentModel::didPauseStream()
{
    if (ns() && !_clock->isWaiting())
        ns()->pause();
}

double OndemandVideoComponentModel::currentSecond() const
{
    return getCurrentNetStreamTime(_clock->currentTime());
}

double OndemandVideoComponentModel::dueSecond() const
{
    // At double speed, second 90 of the recording is second 45 of the file.
    return currentSecond() / _clock->playScale();
}

bool OndemandVideoComponentModel::isInFile(double second) const
{
    const auto* file = playedFile();
    return file && file->getIsWithinPlayTime(static_cast<int>(second));
}

void OndemandVideoComponentModel::seek(int seconds)
{
    if (!ns() || !_hasBegun)
        return;
    // Cut to a whole second after the division: 91 at double speed gives 45.5 and leads to 45.
    const int second = static_cast<int>(seconds / _clock->playScale());
    ns()->seek(second);
    // The clock can stand outside the file's play time. Listeners then hear the same as when the
    // server reports the end of the file.
    if (!isInFile(second))
        report(Told::DID_PLAY_COMPLETE);
}

void OndemandVideoComponentModel::catchUp()
{
    if (!ns() || !_hasBegun)
        return;
    const double second = dueSecond();
    const bool hasPlace = isInFile(second);
    const double lateSeconds = second - ns()->time();
    // Once false, this stays false until didUpdateStream makes the next stream. With 3 due and the
    // stream at 1, the 2 seconds are left out; at 6 seconds late, or at 0.5 or less, the flag
    // falls and the pursuit takes over for good.
    _isJustLate &= hasPlace && ns()->state() != PlayStream::State::Ended && lateSeconds > closeEnoughSeconds &&
                   lateSeconds <= mostLeftOutSeconds;
    if (_isJustLate)
        StreamPursuit::leaveOut(*ns(), lateSeconds);
    else
        _pursuit.pursue(*ns(), hasPlace ? std::optional(second) : std::nullopt);
}

void OndemandVideoComponentModel::renewStream()
{
    if (isStreamStart())
        didUpdateStream();
}

void OndemandVideoComponentModel::switchSpeedStream(const std::vector<OndemandStreamData>& current,
                                                    const std::vector<OndemandStreamData>& next)
{
    QHash<QString, QString> nextFiles;
    // Counts down so that the first entry wins when a name occurs twice in current. Entries beyond
    // the shorter list have no counterpart and are ignored.
    for (std::size_t i = std::min(current.size(), next.size()); i-- > 0;)
        nextFiles[current[i].streamName] = next[i].streamName;
    const auto recording = OndemandData::getInstance();
    if (recording->videoData) {
        for (const auto& scene : recording->videoData->scene) {
            for (const auto& event : scene) {
                auto* stream = dynamic_cast<OndemandStreamEventData*>(event.get());
                // Changes the recording's own events, so a replay after the change of speed reads
                // the new names. A name without a counterpart stays as it is.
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
    // Points into _streamDatas, so it must not be kept across switchSpeedStream, which replaces
    // the list.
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
    const Callback<Value(const std::vector<Value>&)> handler = {this, &Self::onPlayCompleteHandler};
    stream.client()->set(u"onPlayStatus"_s, handler);
    stream.setBufferTime(StreamingConsts::ONDEMAND_MINIMUM_BUFFER_TIME);
    _hasBegun = false;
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

/// Where only the answer was late, another one would be, too, and all that is underway would be lost.
void OndemandVideoComponentModel::began()
{
    applyReceiveAudio();
    applyReceiveVideo();
    _hasBegun = true;
    const double second = dueSecond();
    // The two differ when the video was switched between play() and the server's start.
    const bool lacksPictures = std::exchange(_receivedVideo, receiveVideo()) != receiveVideo();
    // A running clock at second 3 keeps the flag if it was set, and catchUp leaves the gap out
    // later. At second 6, or with a resting clock, the flag falls and the stream is sent to its
    // place below.
    _isJustLate &= second > closeEnoughSeconds && second <= mostLeftOutSeconds && _clock->isPlaying();
    if (lacksPictures || (second > closeEnoughSeconds && !_isJustLate))  // what has been sent so far has none
        ns()->seek(second);
}

void OndemandVideoComponentModel::netStatusHandler(StatusEvent& event)
{
    if (event.code() == u"NetStream.InvalidArg")
        DebugTrace::sendLog(u"[OndemandVideoComponentModel] refused: "_s + streamName());
}

void OndemandVideoComponentModel::changeReceiveAudioStatus()
{
    changeSound(receiveAudio());
    report(receiveAudio() ? Told::DID_RECEIVE_AUDIO : Told::DID_UNRECEIVE_AUDIO);
}

void OndemandVideoComponentModel::changeReceiveVideoStatus(bool isChageByUser)
{
    VideoComponentModel::changeReceiveVideoStatus(isChageByUser);
    // Before the start the exchange isn't reached, so _receivedVideo keeps its old value and
    // began() can notice the change.
    if (!_hasBegun || std::exchange(_receivedVideo, receiveVideo()) == receiveVideo())
        return;
    const double second = currentSecond();
    if (second <= 0 || !receiveVideo())  // what is held is heard on
        return;
    // Announced before the seek, so that the manager's listeners hear of it first.
    _statusManager->dispatchWillSeekStream();
    seek(static_cast<int>(second));
}

}  // namespace aulivo
