#pragma once

#include <functional>
#include <optional>

#include "runtime/media/playing/DuePictures.h"
#include "runtime/media/playing/PlayBuffer.h"
#include "runtime/media/streams/MediaStream.h"
#include "runtime/media/streams/PlayControl.h"
#include "runtime/media/streams/PlayRange.h"
#include "runtime/media/streams/ReceptionMeter.h"
#include "runtime/media/streams/StreamStatistics.h"
#include "runtime/rtmp/MethodTable.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

class PictureFeed;
class SoundTrack;
class StreamDecoder;

/// Plays one live or recorded stream: picture, sound and data messages. Belongs to the event thread; decodes on its
/// own. Dispatches StatusEvents ("NetStream.Play.Start", "NetStream.Buffer.Full", …), never inside `play`.
class PlayStream : public MediaStream {
public:
    explicit PlayStream(std::shared_ptr<RtmpConnection> connection);
    explicit PlayStream(std::shared_ptr<MessageChannel> channel);
    ~PlayStream() override;

    // What to play
    virtual void play(const QString& name, PlayRange range = {}, bool reset = true);
    virtual void play(const PlayTransition& transition);
    virtual void pause();
    virtual void resume();
    virtual void seek(double seconds);
    void setHeld(bool isHeld);      ///< it stands still for a moment, and its server need not hear of it
    void leaveOut(double seconds);  ///< of what is held already: it goes on without a break
    /// The network was silent, and not the stream.
    void goBackInSilence(double seconds) { _buffer.goBackInSilence(seconds * 1000); }
    /// The server has answered what it was asked at that time: whatever it had sent for the stream before has come.
    /// It is awake once any of its streams has begun.
    void questionAnswered(double askedAtMs, bool isAwake);
    void close() override;
    virtual void receiveAudio(bool wanted);
    virtual void receiveVideo(bool wanted);

    // How to play it
    [[nodiscard]] double volume() const;
    void setVolume(double volume);  ///< 0 to 1
    [[nodiscard]] double bufferTime() const { return _bufferSeconds; }
    virtual void setBufferTime(double seconds);  ///< held before it plays; of a live stream no more than the maximum
    /// Of a recording, so much is held for a time when the line carries less than it needs, once there is enough to
    /// play. 0: none
    virtual void setReserve(double seconds) { _control.setReserve(seconds * 1000); }
    [[nodiscard]] double maxBufferTime() const { return _buffer.maxLength() / 1000; }
    void setMaxBufferTime(double seconds);  ///< a live stream that holds more catches up; 0: it may hold any length
    /// For who only watches: up to this length a live stream catches up by playing a little faster, and leaves nothing
    /// out. No more than the maximum, as by default, is for who talks with others: he is brought back in time quickly.
    void setPatience(double seconds);

    // How it goes
    [[nodiscard]] double time() const;          ///< seconds; stands still while something is awaited
    [[nodiscard]] double bufferLength() const;  ///< seconds
    /// Up to where its server can have sent a live stream by now (ms), judged by when the latest came: where the line
    /// gets slower, this falls behind. None before anything has come.
    [[nodiscard]] std::optional<double> sentToMs() const { return _buffer.sentToMs(); }
    /// How much later than it could a live stream is played: its reserve, and what the line has made late. None when
    /// nothing comes: for all that is known, nobody sends.
    [[nodiscard]] std::optional<double> secondsLate() const;
    [[nodiscard]] double arrivesSinceMs() const { return _arrivesSinceMs; }  ///< by the uptime; 0: nothing has come yet
    /// What has become of the place that was asked for last. In this order: from There on nothing is waited for.
    enum class State {
        Asked,      ///< its server hasn't answered
        OnItsWay,   ///< what lies before it is coming
        Gathering,  ///< a little more has to come before it plays
        There,
        Silent,  ///< there is nothing to hear or see for now
        Ended,   ///< all has come
    };
    [[nodiscard]] State state() const;
    [[nodiscard]] bool isReady() const;  ///< there is something to hear or see
    /// Its time goes on, also in what is held of a former bitrate, in silence, and after the end.
    [[nodiscard]] bool isRunning() const { return _buffer.isRunning(); }
    /// It has less than that to play, or nothing, and more may be on its way.
    [[nodiscard]] bool isLacking(double seconds) const;
    /// Something has come since the server went to that place, or has been awaited for long enough.
    [[nodiscard]] bool hasBegun() const { return !_control.isStartAwaited() && !_buffer.isEmpty(); }
    /// Since the server was asked for a place; 0: it has answered.
    [[nodiscard]] double secondsUnanswered() const { return _control.secondsUnanswered(); }
    [[nodiscard]] bool isUnanswered() const { return _control.isUnanswered(); }  ///< or to rest, or to go on
    [[nodiscard]] virtual bool isAwaited() const;   ///< not when all is there, nothing is wanted, or it rests
    [[nodiscard]] double secondsUnheard() const;    ///< since anything came for it
    [[nodiscard]] double secondsOfSilence() const;  ///< likewise, while it is awaited; else 0
    [[nodiscard]] bool wantsPicture() const { return _wantsPicture; }
    [[nodiscard]] bool wantsSound() const { return _wantsSound; }
    /// Its server has sent or announced one, or hasn't answered yet. People without a camera send none.
    [[nodiscard]] bool mayHavePictures() const { return _hasPictures || _control.isStartAwaited(); }
    /// Its server has told what decoders need, or a description: it carries the stream, whether or not anything
    /// follows.
    [[nodiscard]] bool isGreeted() const { return _isGreeted; }
    /// For how long its pictures, or its sound where they aren't wanted, were sent without a pause.
    [[nodiscard]] double secondsSteady() const { return _buffer.steadyMs(_wantsPicture) / 1000; }
    [[nodiscard]] double framesPerSecond() const;
    [[nodiscard]] std::optional<StreamStatistics> statistics() const;  ///< none once the connection has gone

    /// Tests say here what streams measure; none: the truth again.
    using StatisticsSource = std::function<std::optional<StreamStatistics>(const PlayStream&)>;
    static void setStatisticsSource(StatisticsSource source);

    // What comes out
    /// Hears "onMetaData", "onPlayStatus" and other data messages.
    [[nodiscard]] const std::shared_ptr<MethodTable>& client() const { return _client; }
    void setClient(std::shared_ptr<MethodTable> methods);

    [[nodiscard]] const std::shared_ptr<PictureFeed>& pictures() const { return _pictures; }
    [[nodiscard]] const std::shared_ptr<SoundTrack>& sound() const { return _track; }

protected:
    void initialize() override;
    [[nodiscard]] bool isWanted() const { return _wantsSound || _wantsPicture; }
    void statusReceived(const Value& info) override;
    void connectionClosed() override;
    virtual void callClient(const std::vector<Value>& message);  ///< a data message: the method's name, its arguments

private:
    /// The server's word that a recording is complete; waits until all before it has been played. The last one counts.
    struct Ending {
        double positionMs;
        std::vector<Value> message;
    };

    // What the server says
    void didReset();
    void didStart();
    void didChangeOver();  // to another bitrate
    void didMove();
    void didComeBack();
    void didRest();
    void didGoOn();
    void didRefuse();
    void didEnd();

    void mediaReceived(const RtmpMessage& message);
    void dataReceived(const std::vector<Value>& values, std::int64_t size);
    void userControlReceived(std::uint16_t event);

    void setWanted(bool& what, bool wanted);
    void forget();  // what was to be played

    void advance();
    void feedDecoder();
    void showDuePicture();
    void tellOfEnd();
    void planNextAdvance();
    void advanceAfter(double ms);

    bool _wantsSound = true;
    bool _wantsPicture = true;
    bool _hasPictures = false;
    bool _isGreeted = false;
    PlayBuffer _buffer;
    PlayControl _control{channel(), _buffer};
    ReceptionMeter _meter;
    DuePictures _duePictures{_buffer, _meter};
    std::optional<Ending> _ending;
    std::shared_ptr<SoundTrack> _track;
    std::unique_ptr<StreamDecoder> _decoder;  // none before the first sound or picture
    std::shared_ptr<PictureFeed> _pictures;
    std::shared_ptr<MethodTable> _client;
    Schedule::Ticket _nextAdvance = 0;
    double _arrivesSinceMs = 0;
    double _heardAtMs = 0;
    double _bufferSeconds = 0.1;
};

}  // namespace aulivo
