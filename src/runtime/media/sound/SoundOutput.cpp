/*
 * Plays the mixer's sum through one stream. add() hands over a track and has the stream opened on
 * the sound thread; from then on carry() fills whatever room the server reports, and closes the
 * stream once no track is left. The next add() opens it again.
 */
#include "runtime/media/sound/SoundOutput.h"

#include <pulse/stream.h>

#include "runtime/media/sound/SoundMixer.h"
#include "runtime/media/sound/SoundStream.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

class SoundOutput::Stream final : public SoundStream {
public:
    explicit Stream(SoundServer& server) : SoundStream(server, SoundTrack::sampleRate, SoundTrack::channels) {}

    SoundMixer mixer;

private:
    int start(pa_stream& stream) override
    {
        pa_stream_set_underflow_callback(
            &stream, [](pa_stream* torn, void* self) { static_cast<Stream*>(self)->keepMoreAhead(*torn); }, this);
        const pa_buffer_attr attributes = buffer();
        return pa_stream_connect_playback(&stream, nullptr, &attributes, PA_STREAM_ADJUST_LATENCY, nullptr, nullptr);
    }

    [[nodiscard]] pa_buffer_attr buffer() const
    {
        constexpr std::uint32_t any = -1;
        constexpr std::uint32_t pairSize = sizeof(float) * SoundTrack::channels;
        // Whole pairs are counted before they become bytes, so none is cut: at 48000 Hz and two
        // channels, 40 ms are 1920 pairs or 15360 bytes. The fields set to -1 are left to the
        // server.
        return {any, SoundTrack::sampleRate * _aheadMs / 1000 * pairSize, any, any, any};
    }

    /// A busy machine comes too late for little: listeners would hear gaps, again and again.
    void keepMoreAhead(pa_stream& stream)
    {
        constexpr std::uint32_t mostMs = 160;  // or lips and words part
        // Doubling from 40 goes over 80 to exactly 160, so the comparison suffices. The value is
        // kept, and a stream that is opened again starts with it.
        if (_aheadMs == mostMs)
            return;
        _aheadMs *= 2;
        const pa_buffer_attr attributes = buffer();
        if (pa_operation* const wish = pa_stream_set_buffer_attr(&stream, &attributes, nullptr, nullptr))
            pa_operation_unref(wish);
    }

    void carry(pa_stream& stream, std::size_t size) override
    {
        if (mixer.isEmpty())
            return close();
        while (size > 0) {
            void* data = nullptr;
            std::size_t part = size;
            // The server lends the memory and may grant less than was asked for, hence the loop.
            if (pa_stream_begin_write(&stream, &data, &part) < 0)
                return;
            const std::span samples(static_cast<float*>(data), part / sizeof(float));
            mixer.read(samples);
            // Must come before the write, which gives the memory back.
            server().tellPlayed(samples);
            pa_stream_write(&stream, data, part, nullptr, 0, PA_SEEK_RELATIVE);
            size -= part;
        }
    }

    std::uint32_t _aheadMs = 40;
};

SoundOutput& SoundOutput::instance()
{
    return *Singletons::get<SoundOutput>([] { return std::make_shared<SoundOutput>(); });
}

SoundOutput::SoundOutput() : _server(SoundServer::instance()), _stream(std::make_shared<Stream>(*_server)) {}

SoundOutput::~SoundOutput()
{
    // The task takes the stream along, so that it outlives this object until it has been closed on
    // the sound thread.
    _server->thread().run([stream = std::move(_stream)] { stream->close(); });
}

void SoundOutput::add(const std::shared_ptr<SoundTrack>& track)
{
    // The track goes in first: a stream opened with an empty mixer would close itself at once.
    _stream->mixer.add(track);
    _server->thread().run([stream = _stream] { stream->open(); });
}

}  // namespace aulivo
