/*
 * Keeps one connection to the sound server and all that hangs on it. connect() makes the context,
 * and followState() waits until it is ready, then subscribes to changes, asks for the microphones
 * and opens the streams. If the connection fails at any point, lose() shuts the streams, drops the
 * context and has connect() run again after a while. The list of microphones is shared between
 * threads under the lock; the rest is used on the sound thread.
 */
#include "runtime/media/sound/SoundServer.h"

#include <pulse/context.h>
#include <pulse/error.h>
#include <pulse/introspect.h>
#include <pulse/subscribe.h>

#include <QCoreApplication>
#include <QDebug>

#include "runtime/media/sound/EchoCanceller.h"
#include "runtime/media/sound/SoundStream.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

constexpr std::chrono::seconds retryDelay(1);

/// The answer comes by itself.
void leave(pa_operation* question)
{
    if (question)
        pa_operation_unref(question);
}

}  // namespace

std::shared_ptr<SoundServer> SoundServer::instance()
{
    return Singletons::get<SoundServer>([] { return std::make_shared<SoundServer>(); });
}

SoundServer::SoundServer()
{
    _thread.run([this] { connect(); });
}

SoundServer::~SoundServer()
{
    _thread.run([this] {
        // A retry may still be waiting on the thread; the flag keeps it from making a new context.
        _isEnding = true;
        _context.reset();
    });
}

std::optional<std::vector<SoundServer::Microphone>> SoundServer::microphones() const
{
    const std::scoped_lock lock(_mutex);
    return _microphones;
}

bool SoundServer::isMicrophone(std::uint32_t index) const
{
    const std::scoped_lock lock(_mutex);
    // False also while the list isn't known yet.
    return _microphones && std::ranges::find(*_microphones, index, &Microphone::index) != _microphones->end();
}

pa_context* SoundServer::connection() const
{
    // The context exists from the first attempt on, but carries streams only once it is ready.
    const bool isReady = _context && pa_context_get_state(_context.get()) == PA_CONTEXT_READY;
    return isReady ? _context.get() : nullptr;
}

void SoundServer::keepOpen(SoundStream& stream)
{
    // Entered before it connects, so that a failure now still leaves it to openStreams(). The set
    // holds bare pointers: a stream has to be forgotten before it is destroyed.
    _streams.insert(&stream);
    stream.connect();
}

void SoundServer::forget(SoundStream& stream)
{
    _streams.erase(&stream);
}

void SoundServer::retryLater()
{
    // Tries all streams again, not just the one that failed.
    _thread.runLater(retryDelay, [this] { openStreams(); });
}

void SoundServer::tell(std::weak_ptr<EchoCanceller> canceller)
{
    _cancellers.push_back(std::move(canceller));
}

void SoundServer::tellPlayed(std::span<const float> samples)
{
    // Cancellers whose owner is gone drop out here, in the same pass that serves the others.
    std::erase_if(_cancellers, [&](const std::weak_ptr<EchoCanceller>& held) {
        const auto canceller = held.lock();
        if (canceller)
            canceller->hearPlayed(samples);
        return !canceller;
    });
}

void SoundServer::Disconnect::operator()(pa_context* context) const
{
    // Disconnecting changes the state, which would call followState() while the context is being
    // given up. So the callbacks go first.
    pa_context_set_state_callback(context, nullptr, nullptr);
    pa_context_set_subscribe_callback(context, nullptr, nullptr);
    pa_context_disconnect(context);
    pa_context_unref(context);
}

void SoundServer::connect()
{
    if (_isEnding)  // just when it was to be looked for again
        return;
    const QByteArray name = QCoreApplication::applicationName().toUtf8();
    _context.reset(pa_context_new(&_thread.api(), name.constData()));
    pa_context_set_state_callback(
        _context.get(), [](pa_context*, void* self) { static_cast<SoundServer*>(self)->followState(); }, this);
    if (pa_context_connect(_context.get(), nullptr, PA_CONTEXT_NOFLAGS, nullptr) < 0)
        lose();
}

void SoundServer::followState()
{
    const pa_context_state_t state = pa_context_get_state(_context.get());
    // Good are also the states on the way to being ready, for which there is nothing to do yet.
    if (!PA_CONTEXT_IS_GOOD(state))
        return lose();
    if (state != PA_CONTEXT_READY)
        return;
    _isMissed = false;
    pa_context_set_subscribe_callback(
        _context.get(),
        [](pa_context*, pa_subscription_event_type_t, std::uint32_t, void* self) {
            static_cast<SoundServer*>(self)->askForMicrophones();
        },
        this);
    constexpr auto news =
        static_cast<pa_subscription_mask_t>(PA_SUBSCRIPTION_MASK_SOURCE | PA_SUBSCRIPTION_MASK_SERVER);
    // Subscribed before asking, so that a change in between brings another round of questions
    // instead of being missed. The server's own news matter because the chosen microphone is one
    // of its properties.
    leave(pa_context_subscribe(_context.get(), news, nullptr, nullptr));
    askForMicrophones();
    openStreams();
}

void SoundServer::lose()
{
    // A failure can be reported twice, by the state callback and by pa_context_connect. The second
    // time finds no context, so only one retry is set up.
    if (!_context)
        return;
    // Told once for each absence, not at every retry: the flag falls only when a connection is
    // ready.
    if (!std::exchange(_isMissed, true))
        qInfo("[SoundServer] away, and looked for: %s", pa_strerror(pa_context_errno(_context.get())));
    // The streams go before the context they were made on. They stay in the set, and so are opened
    // again later. The last list of microphones stays published too.
    for (SoundStream* stream : _streams)
        stream->disconnect();
    _context.reset();
    _thread.runLater(retryDelay, [this] { connect(); });
}

/// Answers come in the order of the questions: first which one is chosen, then one after the other, then the end.
void SoundServer::askForMicrophones()
{
    leave(pa_context_get_server_info(
        _context.get(),
        [](pa_context*, const pa_server_info* server, void* self) {
            const char* chosen = server ? server->default_source_name : nullptr;
            // Without a choice the name is empty, and the list keeps the server's order.
            static_cast<SoundServer*>(self)->_chosenMicrophone = chosen ? chosen : "";
        },
        this));
    leave(pa_context_get_source_info_list(
        _context.get(),
        [](pa_context*, const pa_source_info* source, int isEnd, void* self) {
            auto& server = *static_cast<SoundServer*>(self);
            // Called once for each source, then once more without any. Taking _found away leaves
            // it empty for the next round.
            if (source)
                server.add(*source);
            else if (isEnd)
                server.publish(std::exchange(server._found, {}));
        },
        this));
}

void SoundServer::add(const pa_source_info& source)
{
    if (source.monitor_of_sink != PA_INVALID_INDEX)  // what a loudspeaker plays
        return;
    const bool isChosen = source.name == _chosenMicrophone;
    // If the server tells of A, B and C, and B is chosen, the list becomes B, A, C.
    _found.insert(isChosen ? _found.begin() : _found.end(),
                  {source.index, source.name, QString::fromUtf8(source.description), isChosen});
}

void SoundServer::publish(std::vector<Microphone> microphones)
{
    // The list is replaced as a whole, so that readers don't see one that is half filled.
    const std::scoped_lock lock(_mutex);
    _microphones = std::move(microphones);
}

void SoundServer::openStreams()
{
    // Also reached through retryLater(), when some of the streams may be open already.
    for (SoundStream* stream : _streams)
        stream->connect();
}

}  // namespace aulivo
