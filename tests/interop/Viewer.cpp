/*
 * Plays somebody who watches a film that carries its own time in picture and sound, over a line of
 * limited speed, and keeps the first thing that goes wrong. The calls that steer playback need the
 * stream that enter() makes. From then on attend() runs again and again, draws sound, looks at the
 * picture and compares both with the place asked for. Entering, seeking and resuming go through
 * expect(), which sets that place and how long the wait for it may last.
 */
#include "interop/Viewer.h"

#include <cmath>

#include "interop/ClockFilm.h"
#include "runtime/media/ClockMedia.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/sound/SoundTrack.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"
#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

constexpr double blockMs = 20;
constexpr double usualTurnMs = 25;
constexpr double surelyCarriedMs = 15;  // by the line, however long a busy machine takes for a turn
constexpr double promisedMs = 4000;     // besides what the line needs; half of it without sanitizers
constexpr double nearMs = 1250;         // what is held of this very place may be played on

}  // namespace

// Megabits become bytes: 2 Mbit/s are 250,000 bytes per second, the unit that the line and the
// patience are reckoned in.
Viewer::Viewer(quint16 serverPort, QString film, double megabitsPerSecond, double oneWayMs)
    : _film(std::move(film)), _bytesPerSecond(megabitsPerSecond * 1e6 / 8)
{
    _line = make<service::SlowLine>(serverPort, _bytesPerSecond, oneWayMs);
}

Viewer::~Viewer()
{
    // The turn still scheduled holds a bare this and would otherwise run on a destroyed viewer.
    Schedule::instance().cancel(_next);
}

void Viewer::initialize()
{
    Object::initialize();
    _connection = make<RtmpConnection>();
    _connection->setObjectEncoding(AmfVersion::Amf0);
    // The connection goes to the port of the slow line, not to that of the server, so that all
    // traffic feels its speed and delay.
    _connection->connect(u"rtmp://127.0.0.1:%1/films"_s.arg(_line->port()));
}

bool Viewer::arrives()
{
    return waitFor([this] { return _connection->isConnected(); });
}

// What he does

void Viewer::enter(double second)
{
    _stream = make<PlayStream>(_connection);
    _stream->setBufferTime(0.3);
    // The jump waits for the start of playback and reads _placeMs only then, so a seek() made in
    // the meantime decides where it goes.
    _stream->addEventListener(StatusEvent::netStatus, {this, [this](StatusEvent& event) {
                                                           if (event.code() == u"NetStream.Play.Start")
                                                               _stream->seek(_placeMs / 1000);
                                                           if (event.code() == u"NetConnection.Connect.Closed")
                                                               complain(u"is thrown out"_s);
                                                       }});
    _stream->play(_film);
    // Without this the first turn would take the whole clock reading for time that has passed.
    _attendedMs = clock::now();
    expect(second, u"enters at"_s);
    attend();
}

void Viewer::seek(double second)
{
    _stream->seek(second);
    expect(second, u"goes to"_s);
}

void Viewer::pause()
{
    _stream->pause();
    _isPaused = true;
    _story += u"rests"_s;
}

void Viewer::resume()
{
    _stream->resume();
    // Without a pause before it, resuming starts no new wait.
    if (!std::exchange(_isPaused, false))
        return;
    // The place stays the same, so a picture already seen still counts, while sound has to be
    // heard anew.
    const bool hasSeen = _hasSeen;
    expect(second(), u"goes on at"_s);
    _hasSeen = hasSeen;
}

void Viewer::setBufferTime(double seconds)
{
    _stream->setBufferTime(seconds);
    _story += u"wants %1 s held"_s.arg(seconds);
}

void Viewer::loseLine(double seconds)
{
    // The patience grows by as much as the outage lasts: 3 s without network add 3000 ms.
    _line->stall(seconds * 1000);
    _patienceMs += seconds * 1000;
    _story += u"has no network for %1 s"_s.arg(seconds);
}

double Viewer::second() const
{
    // The stream's time counts only if it could have been reached since the request. Asked for 60
    // s two seconds ago, 62.5 s is taken, as 2500 is below 2000 + 1250, but 70 s is not, and the
    // answer stays 60.
    const double playedMs = _stream->time() * 1000 - _placeMs;  // unless it is elsewhere still
    return (_placeMs + (playedMs > 0 && playedMs < clock::now() - _askedAtMs + nearMs ? playedMs : 0)) / 1000;
}

/// The server has to begin at a key frame, or where it doesn't know them, with the film.
void Viewer::expect(double second, const QString& what)
{
    // With key frames 10 s apart, second 47 would begin at 40 in the indexed film, at 47 in the
    // spoken one and at 0 in others. A buffer of 0.3 s then makes 7.3, 0.3 or 47.3 s of film
    // needed.
    const double keyFrame = std::floor(second / ClockFilm::KEY_FRAME_SECONDS) * ClockFilm::KEY_FRAME_SECONDS;
    const double begin = _film == ClockFilm::SPOKEN ? second : _film == ClockFilm::INDEXED ? keyFrame : 0;
    const double needed = second - begin + _stream->bufferTime();
    _story += u"%1 %2"_s.arg(what).arg(second);
    _placeMs = second * 1000;
    _askedAtMs = clock::now();
    _seenAtMs = _servedMs;
    // Silence that belongs to the film at this place must not count as waiting.
    _heardAtMs = _servedMs + ClockFilm::silenceAt(_film, _placeMs);
    _patienceMs = promisedMs + needed * ClockFilm::BYTES_PER_SECOND / _bytesPerSecond * 1000;
    _hasSeen = _hasHeard = false;
    // The picture shown before the request is no answer to it; look() accepts only another one.
    _lastPicture = _stream->pictures()->picture();
}

// What he sees and hears

void Viewer::attend()
{
    const double passedMs = clock::now() - _attendedMs;
    _attendedMs += passedMs;
    // A turn of 22 ms counts in full, but one of 500 ms counts as 15, so a busy machine doesn't
    // use up the patience meant for the line.
    _servedMs += passedMs <= usualTurnMs ? passedMs : surelyCarriedMs;
    listen(passedMs);
    look();
    const bool isOver = second() > ClockFilm::SECONDS - 1;
    // While playing, the older of the last picture and the last sound counts. In a pause only a
    // picture is awaited, and once it has come the wait is zero.
    const double waitsSinceMs = !_isPaused ? std::min(_seenAtMs, _heardAtMs) : _hasSeen ? _servedMs : _seenAtMs;
    if (!isOver && _servedMs - waitsSinceMs > _patienceMs)
        complain(u"waits for %1 s"_s.arg(_patienceMs / 1000));
    _next = Schedule::instance().after(blockMs, [this] { attend(); });
}

void Viewer::listen(double passedMs)
{
    std::vector<float> block(static_cast<std::size_t>(SoundTrack::sampleRate * passedMs / 1000) * SoundTrack::channels);
    _stream->sound()->mixInto(block);
    std::optional<int> moment;
    // Starts at the second frame because each one is compared with the frame before it.
    for (std::size_t i = SoundTrack::channels; i < block.size(); i += SoundTrack::channels) {
        if (block[i] != block[i - SoundTrack::channels])  // a seam between two moments passes through others
            continue;
        if (const auto heard = clockMedia::momentOf(block[i] * ClockFilm::LOUDNESS); heard && heard != moment) {
            moment = heard;
            compare(u"hears"_s, *moment);
        }
    }
    if (!moment)
        return;
    if (_isPaused)
        complain(u"hears something"_s);
    _hasHeard = true;
    _heardAtMs = _servedMs + ClockFilm::silenceAt(_film, *moment + 2 * clockMedia::soundStepMs);
}

void Viewer::look()
{
    // This film is judged by its sound alone, so the picture counts as seen at every turn.
    if (_film == ClockFilm::SPOKEN) {
        _hasSeen = true;
        _seenAtMs = _servedMs;
        return;
    }
    const auto picture = _stream->pictures()->picture();
    if (picture == _lastPicture)
        return;
    _lastPicture = picture;
    compare(u"sees"_s, clockMedia::momentOf(*picture));
    _hasSeen = true;
    _seenAtMs = _servedMs;
}

void Viewer::compare(const QString& what, int momentMs)
{
    // The clock in the film repeats, so the shortest way round counts. If it repeated after 60 s,
    // moment 1000 at place 59000 would be 2000 ms later, not 58000 earlier.
    const double sinceMs = std::remainder(momentMs - _placeMs, clockMedia::longestMs);
    if (sinceMs < -nearMs || sinceMs > clock::now() - _askedAtMs + nearMs)
        complain(u"%1 %2"_s.arg(what).arg(momentMs / 1000.0));
}

void Viewer::complain(const QString& what)
{
    // Later complaints are dropped, as they may merely follow from the first.
    if (_complaint.isEmpty())
        _complaint = (_story + QStringList{what}).join(u", "_s);
}

}  // namespace aulivo::testing
