/*
 * Hands units to a work thread and collects its sound and pictures, with a run number to tell what
 * is outdated. Each job carries the run it was queued in; flush raises the number, so jobs still
 * waiting deliver nothing. The mutex holds the check of the run and the handing over together.
 */
#include "runtime/media/StreamDecoder.h"

#include <utility>

#include "runtime/media/MediaTag.h"

namespace aulivo {

StreamDecoder::StreamDecoder(std::shared_ptr<SoundTrack> track, std::function<void()> onPicture)
    : _track(std::move(track)), _onPicture(std::move(onPicture))
{
}

void StreamDecoder::decode(std::vector<PlayBuffer::Unit> units)
{
    _isFinished = false;
    _thread.run([this, units = std::move(units), run = _run.load()] {
        for (const PlayBuffer::Unit& unit : units)
            decode(unit, run);
    });
}

void StreamDecoder::finish()
{
    if (std::exchange(_isFinished, true))
        return;
    _thread.run([this, run = _run.load()] { deliver(_video.finish(), run); });
}

void StreamDecoder::flush()
{
    const std::scoped_lock lock(_mutex);
    ++_run;
    _pictures.clear();
    _isAwaited = true;
    _track->clear();
}

std::vector<StreamDecoder::Picture> StreamDecoder::takePictures(bool awaitsMore)
{
    const std::scoped_lock lock(_mutex);
    _isAwaited = awaitsMore || _pictures.empty();
    return std::exchange(_pictures, {});
}

bool StreamDecoder::isBehind() const
{
    constexpr std::size_t mostWaiting = 30;  // about a second's worth
    return _thread.waitingCount() > mostWaiting;
}

void StreamDecoder::decode(const PlayBuffer::Unit& unit, int run)
{
    // Headers of an earlier run still reach the codec, as what follows the flush may need them.
    if (!unit.isHeader && !isPresent(run))
        return;
    // The codecs are used by this thread alone, so flush can't reset them itself; the first unit
    // of a new run does.
    if (_decodedRun != run) {
        _decodedRun = run;
        _video.flush();
        _audio.flush();
    }
    if (unit.isVideo) {
        if (const auto tag = VideoTag::parse(unit.body))
            deliver(_video.decode(*tag, unit.positionMs), run);
    } else if (const auto tag = AudioTag::parse(unit.body)) {
        const auto samples = _audio.decode(*tag);
        const std::scoped_lock lock(_mutex);
        // Checked under the lock: a flush between check and write would leave old sound in the
        // cleared track.
        if (isPresent(run))
            _track->write(samples);
    }
}

void StreamDecoder::deliver(std::vector<Picture> pictures, int run)
{
    const std::scoped_lock lock(_mutex);
    if (pictures.empty() || !isPresent(run))
        return;
    std::ranges::move(pictures, std::back_inserter(_pictures));
    // One call for each wait, however many pictures come before they are taken.
    if (std::exchange(_isAwaited, false))
        _thread.reply(_onPicture);
}

}  // namespace aulivo
