#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "runtime/media/WorkThread.h"
#include "runtime/media/codecs/TrackWriter.h"
#include "runtime/media/codecs/VideoDecoder.h"
#include "runtime/media/playing/PlayBuffer.h"

namespace aulivo {

/// Decodes one stream. Sound goes to its track, and never waits for a picture. Pictures have a thread of their own,
/// which gives way to all else that the machine has to do; then they wait here until they are taken.
class StreamDecoder {
public:
    using Picture = VideoDecoder::Picture;

    /// `onPicture` runs on the event thread when a picture comes that `takePictures` said to await, or after it found
    /// none; then also when no other is on its way.
    StreamDecoder(std::shared_ptr<SoundTrack> track, std::function<void()> onPicture);
    ~StreamDecoder();
    StreamDecoder(const StreamDecoder&) = delete;
    StreamDecoder& operator=(const StreamDecoder&) = delete;

    /// Where this machine takes longer to decode pictures than they last, some may be left out (frame dropping), up to
    /// the next key frame; the sound goes on. Returns how many.
    int decode(std::vector<PlayBuffer::Unit> units, bool mayLeaveOut = false);
    void finish();  ///< the stream's end: what the codec still holds back comes out too; harmless when repeated
    void flush();   ///< the stream goes on somewhere else: nothing from before comes out any more

    struct Decoded {
        std::vector<Picture> pictures;
        bool areAll = false;  ///< no other is on its way
    };
    [[nodiscard]] Decoded takePictures(bool awaitsMore);
    [[nodiscard]] bool isIdle() const;  ///< all pictures have come out

private:
    using Unit = PlayBuffer::Unit;

    [[nodiscard]] int leaveOutPictures(std::vector<Unit>& units);
    [[nodiscard]] bool isTooSlow() const;
    void work();
    [[nodiscard]] std::optional<Unit> next();
    void decodePicture(const Unit& unit);
    void measure(const Unit& unit, double neededMs);

    TrackWriter _sound;
    std::function<void()> _onPicture;
    bool _isFinished = true;
    bool _skipsToKeyFrame = false;

    mutable std::mutex _mutex;
    std::deque<Unit> _coded;  // one without a body stands for the end
    std::vector<Picture> _pictures;
    bool _isAwaited = true;
    bool _isDecoding = false;
    int _run = 0;  // counts the flushes
    // How long the latest pictures have taken, and how long they last
    double _neededMs = 0;
    double _lastingMs = 0;
    double _decodedMs = 0;  // the last one's place

    // Used by the thread alone
    VideoDecoder _video;
    int _decodedRun = 0;  // of the present unit

    WorkThread _thread{WorkThread::Manner::GivesWay};  // last, so that it ends first
};

}  // namespace aulivo
