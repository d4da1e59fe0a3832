/*
 * Keeps one libpulse stream going across failures. open() registers the object with the server,
 * connect() builds the pa_stream and passes it to the subclass's start(), and from then on the
 * callbacks lead to carry() for data and to followState() for changes of state. A failure in any
 * of these steps ends in retry(), which drops the pa_stream and asks the server for another
 * attempt.
 */
#include "runtime/media/sound/SoundStream.h"

#include <pulse/context.h>
#include <pulse/error.h>
#include <pulse/stream.h>

#include <QCoreApplication>

namespace aulivo {

SoundStream::SoundStream(SoundServer& server, int sampleRate, int channels)
    : _server(server), _sampleRate(sampleRate), _channels(channels)
{
}

void SoundStream::open()
{
    _server.keepOpen(*this);
}

void SoundStream::close()
{
    _server.forget(*this);
    disconnect();
}

void SoundStream::connect()
{
    pa_context* const connection = _server.connection();
    // A stream that exists is kept, so a second call changes nothing. Without a connection this
    // returns without asking for a retry.
    if (_stream || !connection)
        return;
    const pa_sample_spec format{PA_SAMPLE_FLOAT32NE, static_cast<std::uint32_t>(_sampleRate),
                                static_cast<std::uint8_t>(_channels)};
    const QByteArray name = QCoreApplication::applicationName().toUtf8();
    _stream.reset(pa_stream_new(connection, name.constData(), &format, nullptr));
    if (!_stream)
        return retry();
    // One lambda serves both directions, as libpulse gives read and write callbacks the same
    // signature. It captures nothing, so that it converts to a C function pointer; the object
    // comes back through the last argument.
    const auto carry = [](pa_stream* stream, std::size_t size, void* self) {
        static_cast<SoundStream*>(self)->carry(*stream, size);
    };
    pa_stream_set_read_callback(_stream.get(), carry, this);
    pa_stream_set_write_callback(_stream.get(), carry, this);
    pa_stream_set_state_callback(
        _stream.get(), [](pa_stream*, void* self) { static_cast<SoundStream*>(self)->followState(); }, this);
    if (start(*_stream) < 0)
        retry();
}

void SoundStream::reopen()
{
    disconnect();
    connect();
}

void SoundStream::Release::operator()(pa_stream* stream) const
{
    // These callbacks hold a bare pointer to the SoundStream, which may be gone while libpulse
    // still keeps the pa_stream.
    pa_stream_set_read_callback(stream, nullptr, nullptr);
    pa_stream_set_write_callback(stream, nullptr, nullptr);
    pa_stream_set_underflow_callback(stream, nullptr, nullptr);
    // The server may still be opening it, and can't close it before
    pa_stream_set_state_callback(
        stream,
        [](pa_stream* opened, void*) {
            if (pa_stream_get_state(opened) == PA_STREAM_READY)
                pa_stream_disconnect(opened);
        },
        nullptr);
    if (pa_stream_get_state(stream) == PA_STREAM_READY)
        pa_stream_disconnect(stream);
    // Gives up only our own reference. libpulse holds another while the stream is being opened, so
    // the callback set above can still run.
    pa_stream_unref(stream);
}

void SoundStream::followState()
{
    const pa_stream_state_t state = pa_stream_get_state(_stream.get());
    if (state == PA_STREAM_READY)
        _isRefused = false;
    else if (!PA_STREAM_IS_GOOD(state))
        retry();
}

void SoundStream::retry()
{
    // The flag stays set until the stream becomes ready, so a row of failed attempts is logged
    // once.
    if (!std::exchange(_isRefused, true))
        qWarning("[SoundStream] not open, and tried again: %s", pa_strerror(pa_context_errno(_server.connection())));
    disconnect();
    _server.retryLater();
}

}  // namespace aulivo
