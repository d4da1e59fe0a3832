#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "runtime/media/WorkThread.h"
#include "runtime/media/codecs/AudioDecoder.h"
#include "runtime/media/playing/PlayBuffer.h"
#include "runtime/media/sound/SoundTrack.h"

namespace aulivo {

/// Decodes the sound of one stream into its track, on a thread of its own.
class TrackWriter {
public:
    explicit TrackWriter(std::shared_ptr<SoundTrack> track) : _track(std::move(track)) {}

    void write(std::vector<PlayBuffer::Unit> sounds);
    void clear();  ///< the stream goes on somewhere else: nothing from before is heard any more

private:
    void decode(const std::vector<PlayBuffer::Unit>& sounds, int run);

    std::shared_ptr<SoundTrack> _track;
    std::mutex _mutex;
    int _run = 0;  // counts the clears

    // Used by the thread alone
    AudioDecoder _audio;
    int _decodedRun = 0;

    WorkThread _thread;  // last, so that it ends first
};

}  // namespace aulivo
