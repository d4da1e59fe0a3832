/*
 * Finds how much later the played sound is heard, by cross-correlation. learn() turns both into
 * pitches, adds their product to _likeness, which lasts from call to call until forget(), and
 * turns that back into one value for each delay, where the highest peak wins.
 */
#include "runtime/media/sound/EchoDelay.h"

#include <cmath>

#include "runtime/object/Error.h"

extern "C" {
#include <libavutil/tx.h>
}

namespace aulivo {
namespace {

using Numbers = std::vector<std::complex<float>>;

constexpr int thinning = 4;  // voices have little above 5 kHz
constexpr int size = EchoDelay::playedCount / thinning;

// Sums four neighbours into one number, shifted by `begin`. That plus the length of `samples` may
// not exceed playedCount, or it writes past the end.
Numbers thinOut(std::span<const float> samples, int begin)
{
    Numbers thin(size);
    for (std::size_t i = 0; i < samples.size(); ++i)
        thin[(begin + i) / thinning] += samples[i];
    return thin;
}

}  // namespace

/// Takes its time to begin, but not to run.
class EchoDelay::Transform {
public:
    explicit Transform(bool isBack)
    {
        AVTXContext* context = nullptr;
        const float scale = 1;
        if (av_tx_init(&context, &_run, AV_TX_FLOAT_FFT, isBack, size, &scale, AV_TX_UNALIGNED) < 0)
            throw Error(u"no memory for sound"_s);
        _context.reset(context);
    }

    [[nodiscard]] Numbers operator()(Numbers from) const
    {
        Numbers to(size);
        _run(_context.get(), to.data(), from.data(), sizeof(float));
        return to;
    }

private:
    struct Release {
        void operator()(AVTXContext* context) const { av_tx_uninit(&context); }
    };

    std::unique_ptr<AVTXContext, Release> _context;
    av_tx_fn _run = nullptr;
};

EchoDelay::EchoDelay()
    : _toPitches(std::make_shared<Transform>(false)), _toDelays(std::make_shared<Transform>(true)), _likeness(size)
{
}

std::optional<double> EchoDelay::learn(std::span<const float> played, std::span<const float> heard)
{
    constexpr float remembered = 0.6F;
    constexpr float evenness = 0.8F;  // at 1, soft pitches would say as much as loud ones
    const Numbers question = (*_toPitches)(thinOut(played, 0));
    // Shifted by earlierCount, so that equal places mean delay 0. The FFT wraps around, yet 32768
    // samples before and 16384 behind leave room for all delays tried.
    const Numbers answer = (*_toPitches)(thinOut(heard, earlierCount));
    Numbers evened(size);
    for (int i = 0; i < size; ++i) {
        // The conjugate leaves the difference in phase, which holds the delay. Older rounds fade:
        // 0.6 of the last one counts, 0.36 of the one before.
        _likeness[i] = remembered * _likeness[i] + answer[i] * std::conj(question[i]);
        // A pitch 32 times as strong counts only twice as much, as 32 to the power of 0.2 is 2.
        if (const float strength = std::abs(_likeness[i]); strength > 0)
            evened[i] = _likeness[i] / std::pow(strength, evenness);
    }
    const Numbers likenesses = (*_toDelays)(std::move(evened));  // at each delay; those below zero come last
    const auto at = [&](int delay) { return std::abs(likenesses[(delay + size) % size].real()); };

    int best = 0;
    double power = 0;
    for (int delay = -laterCount / thinning; delay < earlierCount / thinning; ++delay) {
        power += at(delay) * at(delay);
        if (at(delay) > at(best))
            best = delay;
    }
    constexpr double distinct = 10;  // chance hardly brings 5
    // Root mean square over the 12288 delays tried; 0 if either side was silent from the start.
    const double usual = std::sqrt(power * thinning / (earlierCount + laterCount));
    if (usual == 0 || at(best) < distinct * usual)
        return {};
    const double before = at(best - 1);
    const double after = at(best + 1);
    // With 6 before, 10 at the peak and 8 after, this is 1/6 of a step, or 0.67 samples.
    const double beyond = (after - before) / (2 * at(best) - before - after) / 2;  // the peak lies between samples
    return thinning * (best + beyond);
}

}  // namespace aulivo
