#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

#include "runtime/media/AudioDecoder.h"
#include "runtime/media/PlayBuffer.h"
#include "runtime/media/SoundTrack.h"
#include "runtime/media/VideoDecoder.h"
#include "runtime/media/WorkThread.h"

namespace aulivo {

/// Decodes one stream on a thread of its own. Sound goes to its track, pictures wait here until they are taken.
class StreamDecoder {
public:
    using Picture = VideoDecoder::Picture;

    /// `onPicture` runs on the event thread when a picture comes that `takePictures` said to await, or after it found
    /// none.
    StreamDecoder(std::shared_ptr<SoundTrack> track, std::function<void()> onPicture);

    void decode(std::vector<PlayBuffer::Unit> units);
    void finish();  ///< the stream's end: what the codec still holds back comes out too; harmless when repeated
    void flush();   ///< the stream goes on somewhere else: nothing from before comes out any more

    [[nodiscard]] std::vector<Picture> takePictures(bool awaitsMore);
    [[nodiscard]] bool isBehind() const;  ///< more waits to be decoded than a healthy machine ever leaves

private:
    void decode(const PlayBuffer::Unit& unit, int run);
    void deliver(std::vector<Picture> pictures, int run);
    [[nodiscard]] bool isPresent(int run) const { return run == _run; }

    std::shared_ptr<SoundTrack> _track;
    std::function<void()> _onPicture;
    bool _isFinished = true;

    std::mutex _mutex;
    std::vector<Picture> _pictures;
    bool _isAwaited = true;
    std::atomic<int> _run = 0;  // counts the flushes

    // Used by the thread alone
    VideoDecoder _video;
    AudioDecoder _audio;
    int _decodedRun = 0;

    WorkThread _thread;  // last, so that it ends first
};

}  // namespace aulivo
