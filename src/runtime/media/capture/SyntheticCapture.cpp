/*
 * Stands in for hardware with a drawn camera picture and a steady tone. Both are a Ticking whose
 * timer calls a function that keeps its own state between ticks: the camera counts its steps, the
 * microphone its samples and the phase of its wave.
 */
#include "runtime/media/capture/SyntheticCapture.h"

#include <cmath>
#include <numbers>

#include "runtime/media/pictures/PictureConverter.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Timer.h"

namespace aulivo {
namespace {

/// Something that happens over and over while it lives.
class Ticking : public CaptureDevices::Capture {
public:
    Ticking(double periodMs, std::function<void()> tick) : _timer(make<Timer>(periodMs))
    {
        _timer->addEventListener(Timer::timer, [tick = std::move(tick)] { tick(); });
        _timer->start();
    }

private:
    std::shared_ptr<Timer> _timer;
};

void fill(AVFrame& frame, int plane, auto&& valueAt)
{
    // Colour planes have half the size, rounded up: a width of 5 gives 3 colour values a line.
    const int shift = plane == 0 ? 0 : 1;
    for (int y = 0; y < (frame.height + shift) >> shift; ++y) {
        std::uint8_t* line = frame.data[plane] + static_cast<std::ptrdiff_t>(y) * frame.linesize[plane];
        for (int x = 0; x < (frame.width + shift) >> shift; ++x)
            line[x] = static_cast<std::uint8_t>(valueAt(x, y));
    }
}

/// Slanted stripes that wander over a ground.
std::shared_ptr<const VideoPicture> drawPicture(const CameraMode& mode, int step, double hue)
{
    auto frame = PictureConverter::makeFrame({mode.width, mode.height}, AV_PIX_FMT_YUV420P);
    // Stripes are 16 pixels wide and move by two each step: the top left corner is bright at step
    // 7 (14 / 16 = 0) and dark at step 8 (16 / 16 = 1).
    fill(*frame, 0, [&](int x, int y) { return ((x + y + 2 * step) / 16) % 2 ? 80 : 160; });
    // The hue is an angle in radians: 0 gives 128 here and 188 in the next plane. Values stay
    // within 68 to 188.
    fill(*frame, 1, [&](int, int) { return 128 + 60 * std::sin(hue); });
    fill(*frame, 2, [&](int, int) { return 128 + 60 * std::cos(hue); });
    return std::make_shared<const VideoPicture>(std::move(frame));
}

}  // namespace

std::unique_ptr<CaptureDevices::Capture> makeSyntheticCamera(const CameraMode& mode,
                                                             CaptureDevices::PictureReceiver receiver, double hue)
{
    return std::make_unique<Ticking>(
        1000 / mode.framesPerSecond,
        [mode, hue, receiver = std::move(receiver), step = 0]() mutable { receiver(drawPicture(mode, ++step, hue)); });
}

std::unique_ptr<CaptureDevices::Capture> makeSyntheticMicrophone(CaptureDevices::SoundReceiver receiver)
{
    constexpr double periodMs = 20;
    constexpr double frequency = 440;
    constexpr double loudness = 0.1;
    return std::make_unique<Ticking>(periodMs, [receiver = std::move(receiver), samples = std::vector<float>(),
                                                phase = 0.0, beganMs = clock::now(), taken = std::size_t{0}]() mutable {
        // As many as the time has room for: ticks are always a little late
        const double elapsedMs = clock::now() - beganMs;
        // Counts from the beginning rather than from the last tick, so rounding never adds up.
        // Ticks at 21 and 43 ms make 926 and 1896 due, and the second one sends 970.
        const auto due = static_cast<std::size_t>(elapsedMs * CaptureDevices::sampleRate / 1000);
        samples.resize(due - std::exchange(taken, due));
        for (float& sample : samples) {
            sample = static_cast<float>(loudness * std::sin(phase));
            // The phase carries over to the next block, so the wave has no jump between them; the
            // remainder keeps it below one full turn.
            phase =
                std::fmod(phase + 2 * std::numbers::pi * frequency / CaptureDevices::sampleRate, 2 * std::numbers::pi);
        }
        receiver(samples);
    });
}

}  // namespace aulivo
