/*
 * Takes one reading of four streams and returns the samples in one list. collect() calls read()
 * for one stream after the other, and the template arguments choose the sample types, by which the
 * analyzers later tell the streams apart. A stream that is missing or has no statistics adds
 * nothing.
 */
#include "clientAnalyzer/quality/StreamReceiveCollector.h"

#include "clientAnalyzer/quality/ReceivedStreams.h"
#include "clientAnalyzer/quality/qualitySamples.h"

namespace aulivo {
namespace {

using Samples = std::vector<std::shared_ptr<ClientAnalyzeCollectedData>>;

/// Audio is void for what never has any.
template <class Audio, class Video, class Fps, class Buffer>
void read(const ReceivedStreams::Received& received, Samples& samples)
{
    const auto& stream = received.stream;
    // The stream may be null. Rates exist only where there is a stream, so the code after the
    // check may use it without asking again.
    const auto rates = stream ? stream->statistics() : std::nullopt;
    if (!rates)
        return;
    // Must be decided at compile time, as make<void> would not compile.
    if constexpr (!std::is_void_v<Audio>) {
        if (received.audio)
            samples.push_back(make<Audio>(std::trunc(rates->audioBytesPerSecond)));
    }
    // A stream received for its sound alone adds no frame rate, but still its buffer below.
    if (received.video) {
        samples.push_back(make<Video>(std::trunc(rates->videoBytesPerSecond)));
        samples.push_back(make<Fps>(stream->framesPerSecond()));
    }
    // Sound and picture share one buffer, so it is noted once. If neither is received, even a
    // playing stream leaves no sample.
    if (received.audio || received.video)
        samples.push_back(make<Buffer>(stream->bufferLength()));
}

}  // namespace

ClientDataCollector::Samples StreamReceiveCollector::collect()
{
    const auto streams = ReceivedStreams::current();
    Samples samples;
    read<PresenterAudioStreamReceiveCollectedData, PresenterVideoStreamReceiveCollectedData, PresenterFpsCollectedData,
         PresenterBufferCollectedData>(streams->presenter(), samples);
    read<SpeakerAudioStreamReceiveCollectedData, SpeakerVideoStreamReceiveCollectedData, SpeakerFpsCollectedData,
         SpeakerBufferCollectedData>(streams->speaker(), samples);
    read<MovieAudioStreamReceiveCollectedData, MovieVideoStreamReceiveCollectedData, MovieFpsCollectedData,
         MovieBufferCollectedData>(streams->movie(), samples);
    read<void, SharingVideoStreamReceiveCollectedData, SharingFpsCollectedData, SharingBufferCollectedData>(
        streams->sharing(), samples);
    return samples;
}

}  // namespace aulivo
