/*
 * Decodes pictures on a thread of its own and passes sounds on to be written to the sound track.
 * decode() queues pictures in _coded, work() decodes them one by one into _pictures, and
 * takePictures() fetches them from there. _mutex guards both queues and the measured times. Each
 * flush raises _run, by which the thread notices that its present picture is out of date.
 * _onPicture is called when there is news and somebody awaits it.
 */
#include "runtime/media/codecs/StreamDecoder.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "runtime/media/codecs/MediaTag.h"

namespace aulivo {

StreamDecoder::StreamDecoder(std::shared_ptr<SoundTrack> track, std::function<void()> onPicture)
    : _sound(std::move(track)), _onPicture(std::move(onPicture))
{
}

/// Its thread ends with the present picture: who gives way to all others takes long for those that wait.
StreamDecoder::~StreamDecoder()
{
    const std::scoped_lock lock(_mutex);
    _coded.clear();
}

int StreamDecoder::decode(std::vector<Unit> units, bool mayLeaveOut)
{
    const int leftOut = mayLeaveOut ? leaveOutPictures(units) : 0;
    if (units.empty())
        return leftOut;
    _isFinished = false;
    std::vector<Unit> pictures;
    std::vector<Unit> sounds;
    for (Unit& unit : units)
        (unit.isVideo ? pictures : sounds).push_back(std::move(unit));
    if (!pictures.empty()) {
        {
            const std::scoped_lock lock(_mutex);
            std::ranges::move(pictures, std::back_inserter(_coded));
        }
        // One run of work() empties the whole queue, so a later one may find nothing to do.
        _thread.run([this] { work(); });
    }
    if (!sounds.empty())
        _sound.write(std::move(sounds));
    return leftOut;
}

int StreamDecoder::leaveOutPictures(std::vector<Unit>& units)
{
    const bool isBehind = isTooSlow();
    return static_cast<int>(std::erase_if(units, [&](const Unit& unit) {
        if (!unit.isVideo || unit.isHeader)
            return false;
        // Pictures between key frames build on earlier ones, so after a gap decoding can resume at
        // a key frame alone. While behind, even key frames go. Once it has caught up, of inter,
        // inter, key, inter the first two are left out and the rest stays. Headers and sounds are
        // kept throughout.
        _skipsToKeyFrame = isBehind || (_skipsToKeyFrame && !unit.isKeyFrame);
        return _skipsToKeyFrame;
    }));
}

/// Pictures take longer to decode than they last, and many wait.
bool StreamDecoder::isTooSlow() const
{
    constexpr double mostWaitingMs = 1000;
    const std::scoped_lock lock(_mutex);
    if (_coded.empty() || _neededMs <= _lastingMs)
        return false;
    const double waitsFromMs = std::max(_decodedMs, _coded.front().positionMs);  // nothing came during a rest before it
    // With 5000 decoded last, 5040 first in the queue and 6100 at its end, 1060 ms are waiting,
    // which is too much.
    return _coded.back().positionMs - waitsFromMs > mostWaitingMs;
}

void StreamDecoder::finish()
{
    if (_isFinished)
        return;
    // A unit without a body parses to no tag, which makes decodePicture() finish the video
    // decoder. decode() clears _isFinished, so it is set afterwards.
    decode({Unit{.isVideo = true}});
    _isFinished = true;
}

void StreamDecoder::flush()
{
    _skipsToKeyFrame = false;
    _sound.clear();
    const std::scoped_lock lock(_mutex);
    // The picture being decoded now is discarded when it is done, and next() flushes the video
    // decoder on its own thread before the following unit.
    ++_run;
    // Headers stay queued, as pictures from the new place may still need them.
    std::erase_if(_coded, [](const Unit& unit) { return !unit.isHeader; });
    _pictures.clear();
    _isAwaited = true;
}

StreamDecoder::Decoded StreamDecoder::takePictures(bool awaitsMore)
{
    const std::scoped_lock lock(_mutex);
    // Has to come before the exchange, which empties _pictures.
    _isAwaited = awaitsMore || _pictures.empty();
    return {std::exchange(_pictures, {}), _coded.empty() && !_isDecoding};
}

bool StreamDecoder::isIdle() const
{
    const std::scoped_lock lock(_mutex);
    return _coded.empty() && !_isDecoding;
}

void StreamDecoder::work()
{
    while (const auto unit = next())
        decodePicture(*unit);
}

std::optional<StreamDecoder::Unit> StreamDecoder::next()
{
    const std::scoped_lock lock(_mutex);
    if (_coded.empty())
        return {};
    const Unit unit = std::move(_coded.front());
    _coded.pop_front();
    // Set under the same lock that takes the unit out, so that isIdle() cannot see an empty queue
    // while a picture is about to be decoded.
    _isDecoding = true;
    if (std::exchange(_decodedRun, _run) != _run)
        _video.flush();
    return unit;
}

void StreamDecoder::decodePicture(const Unit& unit)
{
    using Clock = std::chrono::steady_clock;  // also in tests: it is about the machine
    const auto began = Clock::now();
    const auto tag = VideoTag::parse(unit.body);
    // Runs without the lock, so others can queue units and take pictures meanwhile.
    auto pictures = tag ? _video.decode(*tag, unit.positionMs) : _video.finish();
    const std::chrono::duration<double, std::milli> needed = Clock::now() - began;
    std::unique_lock lock(_mutex);
    _isDecoding = false;
    if (_decodedRun != _run)
        return;
    if (tag && !unit.isHeader)
        measure(unit, needed.count());
    std::ranges::move(pictures, std::back_inserter(_pictures));
    // An emptied queue is news even without a picture, as whoever waits learns that nothing more
    // is coming. Moving the pictures out has not changed the size of `pictures`, so the test still
    // holds.
    const bool isNews = !pictures.empty() || _coded.empty();
    if (!isNews || !std::exchange(_isAwaited, false))
        return;
    lock.unlock();  // who wakes up by the reply takes the processor at once, and would have to wait for it
    _thread.reply(_onPicture);
}

void StreamDecoder::measure(const Unit& unit, double neededMs)
{
    constexpr double longestMs = 1000;
    constexpr double remembered = 0.97;  // some thirty pictures
    // The step from the last picture's position, 40 ms from 2000 to 2040. A jump back counts as 0
    // and a long gap as 1000 at most, so that neither distorts the sums.
    const double lastingMs = std::clamp(unit.positionMs - std::exchange(_decodedMs, unit.positionMs), 0.0, longestMs);
    // Both sums fade alike and can be compared directly: at a steady 50 ms needed and 40 lasting
    // they approach 1667 and 1333.
    _neededMs = _neededMs * remembered + neededMs;
    _lastingMs = _lastingMs * remembered + lastingMs;
}

}  // namespace aulivo
