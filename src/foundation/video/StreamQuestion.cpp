#include "foundation/video/StreamQuestion.h"

#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {

bool StreamQuestion::mayBeAsked(const PlayStream& silent)
{
    return !silent.connection() || !silent.connection()->hasSingleStream();
}

/// It must want what the user wants: else what nobody wants is taken for a lost stream. But some servers send who
/// begins with pictures all since the last key frame, and what is heard would wait behind them.
std::unique_ptr<StreamQuestion> StreamQuestion::ask(const QString& streamName, const PlayStream& silent)
{
    const auto stream = LiveStreamManager::getInstance()->createDownStream();
    if (!stream)
        return nullptr;
    stream->setVolume(0);
    stream->receiveAudio(silent.wantsSound());
    stream->receiveVideo(false);
    const bool wantsPicture = silent.wantsPicture();
    stream->addEventListener(StatusEvent::netStatus,
                             {stream.get(), [wantsPicture, &begun = *stream](const StatusEvent& event) {
                                  if (wantsPicture && event.code() == u"NetStream.Play.Start")
                                      begun.receiveVideo(true);
                              }});
    stream->play(streamName);
    return std::make_unique<StreamQuestion>(stream, wantsPicture);
}

StreamQuestion::~StreamQuestion()
{
    LiveStreamManager::getInstance()->close(_stream);
}

bool StreamQuestion::asksForSameAs(const PlayStream& silent) const
{
    return _stream->wantsSound() == silent.wantsSound() && _wantsPicture == silent.wantsPicture();
}

StreamQuestion::Answer StreamQuestion::answer() const
{
    constexpr double answerSeconds = 2;  // some servers send their last pictures along with a greeting
    constexpr double longestStallSeconds = 10;
    constexpr double usualSeconds = 1;  // between two sounds or pictures

    const double unheard = _stream->secondsUnheard();
    const double arrivesSince = _stream->arrivesSinceMs();
    if (arrivesSince > 0 && unheard < usualSeconds && clock::uptimeMs() > arrivesSince + 1000 * answerSeconds)
        return Answer::Stream;
    if (unheard < answerSeconds)
        return Answer::None;
    if (_stream->isGreeted() || arrivesSince > 0)
        return Answer::Greeting;
    // It may stand behind all that is underway, or the line may stall.
    const double unanswered = _stream->secondsUnanswered();
    const bool isHeard = clock::now() < _stream->connection()->lookWhenHeard() + 1000 * usualSeconds;
    const bool mayCome = unanswered > 0 && (isHeard || unanswered < longestStallSeconds);
    return mayCome ? Answer::None : Answer::Nothing;
}

}  // namespace aulivo
