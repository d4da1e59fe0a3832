#include "runtime/media/sound/EchoCanceller.h"

#include <cmath>

#include "runtime/media/sound/SoundTrack.h"

#if __has_include(<webrtc/common.h>)  // as in Debian 12
#include <webrtc/modules/audio_processing/include/audio_processing.h>
#define AULIVO_OLD_WEBRTC
#else
#include <modules/audio_processing/include/audio_processing.h>
namespace webrtc::field_trial {  // the only way to the settings below that the library has, though no header tells
void InitFieldTrialsFromString(const char* settings);
}
#endif

namespace aulivo {
namespace {

constexpr int blockSize = SoundTrack::sampleRate / 100;  // the filter takes no other
constexpr int keptCount = EchoDelay::earlierCount + EchoDelay::heardCount;

auto makeProcessing()
{
#ifdef AULIVO_OLD_WEBRTC
    webrtc::Config config;
    config.Set<webrtc::ExtendedFilter>(new webrtc::ExtendedFilter(true));  // which it owns
    std::unique_ptr<webrtc::AudioProcessing> processing(webrtc::AudioProcessing::Create(config));
    // The usual level would take a good part of the own voice along
    processing->echo_cancellation()->set_suppression_level(webrtc::EchoCancellation::kLowSuppression);
    processing->echo_cancellation()->Enable(true);
#else
    // Usually it notices too late that somebody speaks over the echo, and swallows every other syllable
    [[maybe_unused]] static const bool isTuned = [] {
        webrtc::field_trial::InitFieldTrialsFromString(
            "WebRTC-Aec3SuppressorDominantNearendTriggerThresholdOverride/1/"
            "WebRTC-Aec3SuppressorDominantNearendHoldDurationOverride/8/"
            "WebRTC-Aec3SuppressorNearendMaxIncFactorOverride/10/"
            "WebRTC-Aec3SuppressorNearendLfMaskSuppressOverride/10/"
            "WebRTC-Aec3SuppressorNearendHfMaskSuppressOverride/10/");
        return true;
    }();
    webrtc::AudioProcessing::Config config;
    config.echo_canceller.enabled = true;
    rtc::scoped_refptr<webrtc::AudioProcessing> processing(webrtc::AudioProcessingBuilder().Create());
    processing->ApplyConfig(config);
#endif
    return processing;
}

}  // namespace

/// Learns how the room answers. For that the echo must come soon after its source, and always equally soon.
class EchoCanceller::Filter {
public:
    void clean(std::span<float> heard, std::span<float> played)
    {
        const webrtc::StreamConfig format(SoundTrack::sampleRate, 1);
        float* const source = played.data();
        float* const sound = heard.data();
        _processing->ProcessReverseStream(&source, format, format, &source);
        _processing->set_stream_delay_ms(0);
        _processing->ProcessStream(&sound, format, format, &sound);
    }
    void forget() { _processing->Initialize(); }

private:
    decltype(makeProcessing()) _processing = makeProcessing();
};

EchoCanceller::EchoCanceller()
    : _filter(std::make_shared<Filter>()), _played(keptCount), _position(keptCount), _cleaned(blockSize)
{
}

void EchoCanceller::hearPlayed(std::span<const float> samples)
{
    for (std::size_t i = 0; i < samples.size(); i += SoundTrack::channels)
        _played.push_back((samples[i] + samples[i + 1]) / 2);
}

void EchoCanceller::clean(std::span<float> samples)
{
    _waiting.insert(_waiting.end(), samples.begin(), samples.end());
    std::size_t used = 0;
    for (; _waiting.size() - used >= blockSize; used += blockSize)
        cleanBlock({_waiting.data() + used, blockSize});
    _waiting.erase(_waiting.begin(), _waiting.begin() + static_cast<std::ptrdiff_t>(used));

    const auto ready = _cleaned.begin() + static_cast<std::ptrdiff_t>(samples.size());
    std::copy(_cleaned.begin(), ready, samples.begin());
    _cleaned.erase(_cleaned.begin(), ready);
}

void EchoCanceller::cleanBlock(std::span<float> block)
{
    _heard.insert(_heard.end(), block.begin(), block.end());
    auto source = takePlayed();
    _filter->clean(block, source);
    _cleaned.insert(_cleaned.end(), block.begin(), block.end());
    if (_heard.size() >= EchoDelay::heardCount)
        followDelay();
}

/// Silence while nothing is played.
std::vector<float> EchoCanceller::takePlayed()
{
    std::vector<float> block(blockSize);
    if (_position + _pace * blockSize + 1 >= static_cast<double>(_played.size()))
        return block;
    for (float& sample : block) {
        const auto index = static_cast<std::size_t>(_position);
        sample = std::lerp(_played[index], _played[index + 1], static_cast<float>(_position - std::floor(_position)));
        _position += _pace;
    }
    return block;
}

/// From time to time, as clocks drift and sound cards stumble.
void EchoCanceller::followDelay()
{
    constexpr double expected = 2 * blockSize;
    constexpr double farOff = blockSize / 5;
    constexpr double adjustingTime = SoundTrack::sampleRate;

    std::vector<float> played(_played.begin() + (static_cast<std::ptrdiff_t>(_position) - keptCount), _played.end());
    played.resize(EchoDelay::playedCount);
    const auto delay = _delay.learn(played, std::span(_heard).last(EchoDelay::heardCount));
    _heard.clear();
    const double error = delay.value_or(expected) - expected;
    _pace = 1 - error / adjustingTime;
    if (std::abs(error) > farOff) {
        _pace = 1;
        _position -= error;
        _delay.forget();
        if (!std::exchange(_isFound, true))  // later a sound card has stumbled, and the room is still the same
            _filter->forget();
    }

    const auto old = static_cast<std::ptrdiff_t>(_position) - keptCount;
    _position -= static_cast<double>(old);
    if (old > 0)
        _played.erase(_played.begin(), _played.begin() + old);
    else
        _played.insert(_played.begin(), -old, 0.0F);
}

}  // namespace aulivo
