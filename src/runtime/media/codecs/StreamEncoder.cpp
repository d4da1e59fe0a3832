/*
 * Takes encoding off the event thread: pictures and samples become tasks on one work thread, and
 * the messages go back through its reply to the receiver. The encoders are touched in those tasks
 * alone, so they need no lock.
 */
#include "runtime/media/codecs/StreamEncoder.h"

namespace aulivo {

StreamEncoder::StreamEncoder(Receiver onMessage) : _onMessage(std::move(onMessage)) {}

void StreamEncoder::encode(std::shared_ptr<const VideoPicture> picture, const VideoEncoding& encoding,
                           std::uint32_t timestamp)
{
    // With ten tasks waiting a picture is still queued; with eleven it is dropped.
    constexpr std::size_t mostWaiting = 10;
    if (_thread.waitingCount() > mostWaiting)
        return;
    _thread.run([this, picture = std::move(picture), encoding, timestamp] {
        deliver(_video.encode(*picture, encoding, timestamp));
    });
}

void StreamEncoder::encode(std::span<const float> samples, const AudioEncoding& encoding, std::uint32_t timestamp)
{
    // The span owns nothing, so the task gets a copy.
    _thread.run([this, samples = std::vector(samples.begin(), samples.end()), encoding, timestamp] {
        deliver(_audio.encode(samples, encoding, timestamp));
    });
}

void StreamEncoder::deliver(std::vector<RtmpMessage> messages)
{
    if (messages.empty())
        return;
    _thread.reply([this, messages = std::move(messages)] {
        for (const RtmpMessage& message : messages)
            _onMessage(message);
    });
}

}  // namespace aulivo
