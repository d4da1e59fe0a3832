#pragma once

#include <deque>
#include <functional>
#include <optional>

#include "runtime/media/MediaStream.h"
#include "runtime/media/PlayBuffer.h"
#include "runtime/media/ReceptionMeter.h"
#include "runtime/media/StartingPoint.h"
#include "runtime/media/StreamStatistics.h"
#include "runtime/media/Supply.h"
#include "runtime/media/VideoDecoder.h"
#include "runtime/rtmp/MethodTable.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

class PictureFeed;
class SoundTrack;
class StreamDecoder;
class VideoPicture;

/// What to play of a stream.
struct PlayRange {
    enum class Kind { LiveElseRecorded, LiveOnly, Recorded };

    Kind kind = Kind::LiveElseRecorded;
    double startSeconds = 0;              ///< of a recording
    std::optional<double> lengthSeconds;  ///< none: to the end

    static PlayRange live() { return {Kind::LiveOnly, 0, {}}; }
    static PlayRange recorded(double start = 0, std::optional<double> length = {})
    {
        return {Kind::Recorded, start, length};
    }
};

/// How a playing stream changes over to another one.
struct PlayTransition {
    QString name;
    PlayRange range;
    QString transition;  ///< "reset", "append" or "switch"
    std::optional<double> offsetSeconds;
};

/// Plays one live or recorded stream: picture, sound and data messages. Belongs to the event thread; decodes on its
/// own. Dispatches StatusEvents ("NetStream.Play.Start", "NetStream.Buffer.Full", …), never inside `play`.
class PlayStream : public MediaStream {
public:
    explicit PlayStream(std::shared_ptr<RtmpConnection> connection);
    explicit PlayStream(std::shared_ptr<MessageChannel> channel);
    ~PlayStream() override;

    virtual void play(const QString& name, PlayRange range = {}, bool reset = true);
    virtual void play(const PlayTransition& transition);
    virtual void pause();
    virtual void resume();
    virtual void seek(double seconds);
    void setHeld(bool isHeld);  ///< it stands still for a moment, and its server need not hear of it
    void close() override;
    virtual void receiveAudio(bool wanted);
    virtual void receiveVideo(bool wanted);

    [[nodiscard]] double volume() const;
    void setVolume(double volume);  ///< 0 to 1
    [[nodiscard]] double bufferTime() const { return _bufferSeconds; }
    virtual void setBufferTime(double seconds);
    [[nodiscard]] double maxBufferTime() const { return _buffer.maxLength() / 1000; }
    void setMaxBufferTime(double seconds);  ///< a live stream that holds more catches up; 0: it may hold any length
    /// Up to this length it catches up by playing a little faster, and leaves nothing out: for who only watches.
    void setPatience(double seconds);

    [[nodiscard]] double time() const;          ///< seconds; stands still while the buffer is dry
    [[nodiscard]] double bufferLength() const;  ///< seconds
    [[nodiscard]] double arrivesSinceMs() const { return _arrivesSinceMs; }  ///< by the uptime; 0: nothing has come yet
    [[nodiscard]] bool isReady() const;                                      ///< what was asked for last is there
    [[nodiscard]] double secondsUnanswered() const;  ///< since the server was asked for a place; 0: it has answered
    [[nodiscard]] bool isOnItsWay() const;           ///< the server sends what lies before the place that is wanted
    [[nodiscard]] virtual bool isAwaited() const;    ///< not when all is there, nothing is wanted, or it rests
    [[nodiscard]] double secondsOfSilence() const;   ///< since anything came for it, while it is awaited; else 0
    [[nodiscard]] double framesPerSecond() const;
    [[nodiscard]] std::optional<StreamStatistics> statistics() const;  ///< none once the connection has gone

    /// Tests say here what streams measure; none: the truth again.
    using StatisticsSource = std::function<std::optional<StreamStatistics>(const PlayStream&)>;
    static void setStatisticsSource(StatisticsSource source);

    /// Hears "onMetaData", "onPlayStatus" and other data messages.
    [[nodiscard]] const std::shared_ptr<MethodTable>& client() const { return _client; }
    void setClient(std::shared_ptr<MethodTable> methods);

    [[nodiscard]] const std::shared_ptr<PictureFeed>& pictures() const { return _pictures; }
    [[nodiscard]] const std::shared_ptr<SoundTrack>& sound() const { return _track; }

protected:
    void initialize() override;
    void statusReceived(const Value& info) override;
    void connectionClosed() override;
    virtual void callClient(const std::vector<Value>& message);  ///< a data message: the method's name, its arguments
    [[nodiscard]] bool isWanted() const { return _wantsSound || _wantsPicture; }

private:
    enum class State {
        Closed,
        Starting,        // the server has not begun yet what was asked for last
        StartingPaused,  // likewise, and it is to rest there
        Playing,
        Pausing,  // at rest, but the server sends on until there is a picture to show
        Paused,   // the server has heard of it and sends nothing
    };
    /// How the pictures come since the last restart.
    enum class Showing {
        AwaitsFirst,
        InTime,
        SkipsToKeyFrame,  // the machine cannot decode them all
    };
    /// The server's word that a recording is complete; waits until all before it has been played.
    struct Ending {
        double positionMs;
        std::vector<Value> message;
    };

    void mediaReceived(const RtmpMessage& message);
    void dataReceived(const std::vector<Value>& values, std::int64_t size);
    void userControlReceived(std::uint16_t event);

    [[nodiscard]] bool isStarting() const { return _state == State::Starting || _state == State::StartingPaused; }
    [[nodiscard]] bool isPaused() const;
    void setWanted(bool& what, bool wanted);
    void expectStart(bool reset, const PlayRange& range);
    void started();  // or the server refuses to go there
    void pauseServer();
    void letServerGoOn();
    void askForPlace();
    void seekServer();
    void setElsewhere(bool isElsewhere);
    void rest();  // or go on
    void order();
    void restart(PlayBuffer::Begin begin = PlayBuffer::Begin::Play);

    void advance();
    void feedDecoder();
    void hurryPicture();
    void leaveOutPictures(std::vector<PlayBuffer::Unit>& units);
    void showDuePicture();
    [[nodiscard]] bool hasReachedItsPlace();
    [[nodiscard]] std::shared_ptr<const VideoPicture> takeDuePicture();
    void tellOfEnd();
    void planNextAdvance();
    void advanceAfter(double ms);

    State _state = State::Closed;
    bool _wantsSound = true;
    bool _wantsPicture = true;
    Showing _showing = Showing::AwaitsFirst;
    PlayBuffer _buffer;
    Supply _supply;
    StartingPoint _startingPoint;
    std::optional<double> _soughtMs;  // where to go once the server has answered what it was asked for before
    bool _isElsewhere = false;        // what is held is not of the place that is wanted: nothing of it is shown
    bool _isHeld = false;
    ReceptionMeter _meter;
    std::deque<VideoDecoder::Picture> _decoded;
    std::deque<Ending> _endings;
    std::shared_ptr<SoundTrack> _track;
    std::unique_ptr<StreamDecoder> _decoder;  // none before the first sound or picture
    std::shared_ptr<PictureFeed> _pictures;
    std::shared_ptr<MethodTable> _client;
    Schedule::Ticket _nextAdvance = 0;
    double _startMs = 0;  // of the last play or seek
    double _arrivesSinceMs = 0;
    double _heardAtMs = 0;
    double _askedAtMs = 0;  // for a place
    double _bufferSeconds = 0.1;
};

}  // namespace aulivo
