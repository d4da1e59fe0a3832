/*
 * Decodes queued sounds on the work thread and writes them to the track, unless a clear has raised
 * the run number since they were queued.
 */
#include "runtime/media/codecs/TrackWriter.h"

#include <utility>

namespace aulivo {

void TrackWriter::write(std::vector<PlayBuffer::Unit> sounds)
{
    _thread.run([this, sounds = std::move(sounds), run = _run] { decode(sounds, run); });
}

void TrackWriter::clear()
{
    const std::scoped_lock lock(_mutex);
    ++_run;
    _track->clear();
}

void TrackWriter::decode(const std::vector<PlayBuffer::Unit>& sounds, int run)
{
    if (std::exchange(_decodedRun, run) != run)
        _audio.flush();
    for (const auto& sound : sounds) {
        const auto tag = AudioTag::parse(sound.body);
        const auto samples = tag ? _audio.decode(*tag) : std::vector<float>();
        // Locked after decoding, so that clear() need not wait for the codec; check and write
        // share the lock, so no stale sound slips in behind a clear.
        const std::scoped_lock lock(_mutex);
        if (run == _run && !samples.empty())
            _track->write(samples, sound.positionMs);
    }
}

}  // namespace aulivo
