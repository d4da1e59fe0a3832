#pragma once

#include "runtime/media/sound/SoundServer.h"

struct pa_stream;

namespace aulivo {

/// One way of sound, to the loudspeakers or from a microphone. Once open it stays so whatever the server does, until it
/// is closed. All of it happens on the sound thread, but for its beginning.
class SoundStream {
public:
    SoundStream(SoundServer& server, int sampleRate, int channels);
    virtual ~SoundStream() = default;
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    void open();
    void close();

    // For the server
    void connect();
    void disconnect() { _stream.reset(); }

protected:
    [[nodiscard]] SoundServer& server() { return _server; }
    void reopen();

private:
    struct Release {
        void operator()(pa_stream* stream) const;
    };

    /// Sends the server the wish; negative when that fails.
    virtual int start(pa_stream& stream) = 0;
    virtual void carry(pa_stream& stream, std::size_t size) = 0;  ///< so many bytes are wanted, or there
    void followState();
    void retry();

    SoundServer& _server;
    int _sampleRate;
    int _channels;
    bool _isRefused = false;
    std::unique_ptr<pa_stream, Release> _stream;
};

}  // namespace aulivo
