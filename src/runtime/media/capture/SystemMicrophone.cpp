/*
 * Records one channel of float samples from the PulseAudio server and hands them to a receiver on
 * the event thread. SystemMicrophone owns the receiver and starts and closes a MicrophoneStream on
 * the sound server's thread. There carry() takes what was recorded, hear() places it in time and
 * deliver() sends it off, while fillGaps() runs again and again to put silence where nothing came.
 * Both share _heardUntil, the moment up to which sound or silence has been collected.
 */
#include "runtime/media/capture/SystemMicrophone.h"

#include <pulse/stream.h>

#include "runtime/media/sound/EchoCanceller.h"
#include "runtime/media/sound/SoundStream.h"

namespace aulivo {
namespace {

using Clock = std::chrono::steady_clock;
using namespace std::chrono_literals;

std::size_t samplesIn(Clock::duration time)
{
    return static_cast<std::size_t>(std::chrono::duration<double>(time).count() * CaptureDevices::sampleRate);
}

Clock::duration durationOf(std::size_t samples)
{
    // Turned into nanoseconds before dividing, as whole seconds would lose the fraction: 480
    // samples at a rate of 48000 would give 10 ms, not 0.
    return std::chrono::nanoseconds(std::chrono::seconds(samples)) / CaptureDevices::sampleRate;
}

class MicrophoneStream final : public SoundStream, public std::enable_shared_from_this<MicrophoneStream> {
public:
    MicrophoneStream(SoundServer& server, std::string id, bool cancelsEcho,
                     std::weak_ptr<CaptureDevices::SoundReceiver> receiver)
        : SoundStream(server, CaptureDevices::sampleRate, 1),
          _id(std::move(id)),
          _receiver(std::move(receiver)),
          _canceller(cancelsEcho ? std::make_shared<EchoCanceller>() : nullptr)
    {
    }

    // Not part of the constructor, because fillGaps() takes a weak pointer to this stream, and
    // that is empty until a shared_ptr owns it.
    void begin()
    {
        if (_canceller)
            server().tell(_canceller);
        open();
        fillGaps();
    }

private:
    /// Listeners wait for sound to go on: where there is none, silence takes its time.
    void fillGaps()
    {
        constexpr auto longestPause = 100ms;
        const auto now = Clock::now();
        // Recorded sound comes unevenly, so a pause of up to 100 ms is left alone. If sound ends
        // at 0 ms and this runs every 20 ms, the run at 120 ms adds 120 ms of silence; from then
        // on the limit is 0, and each run adds the 20 ms since the last.
        if (now - _heardUntil > (_isSilent ? 0ms : longestPause)) {
            _isSilent = true;
            _samples.insert(_samples.end(), samplesIn(now - _heardUntil), 0.0F);
            _heardUntil = now;
            deliver();
        }
        // The weak pointer keeps a waiting run from holding the stream alive; the chain ends once
        // the stream is gone.
        server().thread().runLater(20ms, [self = weak_from_this()] {
            if (const auto stream = self.lock())
                stream->fillGaps();
        });
    }

    int start(pa_stream& stream) override
    {
        constexpr auto latency = 20ms;
        constexpr std::uint32_t any = -1;
        // The last value is the fragment size, in bytes: 20 ms of samples at a time. The others
        // are left to the server.
        const pa_buffer_attr buffer{any, any, any, any, static_cast<std::uint32_t>(samplesIn(latency) * sizeof(float))};
        const std::string id = device();
        return pa_stream_connect_record(&stream, id.empty() ? nullptr : id.c_str(), &buffer, PA_STREAM_ADJUST_LATENCY);
    }

    /// None has the server follow the desktop's choice, unless that is what a loudspeaker plays.
    [[nodiscard]] std::string device()
    {
        const auto all = server().microphones().value_or(std::vector<SoundServer::Microphone>());
        if (std::ranges::find(all, _id, &SoundServer::Microphone::id) != all.end())
            return _id;
        // A chosen microphone that has gone is treated like no choice. If the first one listed is
        // not the desktop's choice, it is named outright, as an empty id would follow the desktop
        // elsewhere.
        return all.empty() || all.front().isChosen ? std::string() : all.front().id;
    }

    void carry(pa_stream& stream, std::size_t /*size*/) override
    {
        constexpr auto leastAtOnce = 10ms;
        const bool isHeard = server().isMicrophone(pa_stream_get_device_index(&stream));
        // The exchange yields the previous state, so this reopens just on the way from elsewhere
        // back to a microphone, not at every call.
        if (std::exchange(_isElsewhere, !isHeard) && isHeard)
            return reopen();  // or what was heard elsewhere would come first
        const void* data = nullptr;
        std::size_t size = 0;
        // A size without data is a hole in the recording, which has to be dropped like a fragment.
        // Size 0 means that nothing is left, and then there is nothing to drop.
        while (pa_stream_peek(&stream, &data, &size) >= 0 && size > 0) {
            if (data && isHeard)
                hear({static_cast<const float*>(data), size / sizeof(float)});
            pa_stream_drop(&stream);
        }
        // Less than 10 ms stays in _samples for a later call.
        if (_samples.size() >= samplesIn(leastAtOnce))
            deliver();
    }

    void hear(std::span<const float> samples)
    {
        constexpr auto mostAhead = 200ms;
        constexpr int clockFollowing = 1000;  // the device's own differs a little
        const auto now = Clock::now();
        const auto end = _heardUntil + durationOf(samples.size());
        if (end > now + mostAhead)  // the server hung, and silence has gone out in place of this
            return;
        // Moves the time line a thousandth of the way towards the clock: an end 50 ms ahead of now
        // goes back by 50 µs. Without this a fast device would creep up to the limit above and
        // lose sound, and a slow one would fall behind until silence is put in between.
        _heardUntil = end + (now - end) / clockFollowing;
        _isSilent = false;
        _samples.insert(_samples.end(), samples.begin(), samples.end());
    }

    void deliver()
    {
        if (_canceller)
            _canceller->clean(_samples);
        // The exchange leaves _samples empty for what comes next. The receiver is locked on the
        // event thread, so samples still under way when the microphone is closed are dropped
        // there.
        server().thread().reply([receiver = _receiver, samples = std::exchange(_samples, {})] {
            if (const auto receive = receiver.lock())
                (*receive)(samples);
        });
    }

    std::string _id;
    std::weak_ptr<CaptureDevices::SoundReceiver> _receiver;  // belongs to the event thread
    std::shared_ptr<EchoCanceller> _canceller;
    std::vector<float> _samples;
    bool _isElsewhere = false;  // at what a loudspeaker plays, as there is no microphone
    // Counts from construction, so a device that gives nothing is filled with silence from that
    // moment.
    Clock::time_point _heardUntil = Clock::now();
    bool _isSilent = false;
};

class SystemMicrophone final : public CaptureDevices::Capture {
public:
    SystemMicrophone(std::string id, bool cancelsEcho, CaptureDevices::SoundReceiver receiver)
        : _receiver(std::make_shared<CaptureDevices::SoundReceiver>(std::move(receiver))),
          _stream(std::make_shared<MicrophoneStream>(*_server, std::move(id), cancelsEcho, _receiver))
    {
        _server->thread().run([stream = _stream] { stream->begin(); });
    }
    ~SystemMicrophone() override
    {
        // The task takes over the stream and holds it until close() has run on the server's
        // thread. The receiver goes with this object.
        _server->thread().run([stream = std::move(_stream)] { stream->close(); });
    }

private:
    // Must stay before _stream, as must _receiver: members are initialised in this order, and the
    // stream is built from both.
    std::shared_ptr<SoundServer> _server = SoundServer::instance();
    std::shared_ptr<CaptureDevices::SoundReceiver> _receiver;
    std::shared_ptr<MicrophoneStream> _stream;
};

}  // namespace

std::unique_ptr<CaptureDevices::Capture> openSystemMicrophone(std::string id, bool cancelsEcho,
                                                              CaptureDevices::SoundReceiver receiver)
{
    return std::make_unique<SystemMicrophone>(std::move(id), cancelsEcho, std::move(receiver));
}

}  // namespace aulivo
