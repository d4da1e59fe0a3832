#pragma once

#include <optional>

#include "runtime/media/playing/PlayBuffer.h"
#include "runtime/media/streams/Resumption.h"
#include "runtime/media/streams/StartingPoint.h"
#include "runtime/media/streams/Supply.h"

namespace aulivo {

class MessageChannel;
struct PlayRange;
struct PlayTransition;

/// Play, pause, seek: tells a stream's server what the user wants, and lets the buffer stand still until that is there.
/// The server is sent to one place at a time: who wants another one meanwhile waits for its answer. It rests only once
/// there is a picture to show.
class PlayControl {
public:
    static constexpr double leastAheadMs = 10'000;  ///< so far ahead a recording is sent at least

    PlayControl(MessageChannel& channel, PlayBuffer& buffer) : _channel(channel), _buffer(buffer) {}

    // What the user wants
    void play(const QString& name, const PlayRange& range, bool reset);
    void play(const PlayTransition& transition);
    void pause();
    void resume();
    void seek(double ms);
    void setHeld(bool isHeld);  ///< it stands still for a moment, and the server need not hear of it
    void close();
    void setReserve(double ms) { _reserveMs = ms; }  ///< to be held of a recording once it has enough to play

    [[nodiscard]] bool isOpen() const { return _server != Server::Closed; }
    [[nodiscard]] bool isPaused() const { return _isPaused; }
    [[nodiscard]] bool isHeld() const { return _isHeld; }
    [[nodiscard]] bool isElsewhere() const { return _isElsewhere; }  ///< nothing of what is held may be shown
    /// Nothing is played until the server begins. After a rest there is: then it may be starting, and isn't awaited.
    [[nodiscard]] bool isStartAwaited() const { return _server == Server::Starting && !isGoingOn(); }
    /// From another bitrate, of which something is still held.
    [[nodiscard]] bool isTakingOver() const { return _isTakingOver && _buffer.isFilled(); }
    [[nodiscard]] bool isServed() const { return _server == Server::Playing; }  ///< it sends what it is asked for
    /// After a rest: what is held is played, whatever place the server has still to be sent to.
    [[nodiscard]] bool isGoingOn() const { return _resumption.placeMs().has_value(); }
    /// Since the server was sent to a place; 0: it has answered, or that may still be on its way.
    [[nodiscard]] double secondsUnanswered() const;
    [[nodiscard]] bool isUnanswered() const { return _server == Server::Starting || _unansweredOrders > 0; }

    // What the server does
    void restart(PlayBuffer::Cause cause);  ///< what comes now is of another time
    void began(PlayBuffer::Cause cause);    ///< likewise: at the place where it was sent
    void tookOver();                        ///< what comes now is another bitrate
    void refused();                         ///< to go there, and stays where it is
    void wentOn();                          ///< after a rest
    void answeredOrder();                   ///< to go to a place, to rest, or to go on
    void cameBack();                        ///< to where it had rested
    void learnFile(const Value& description) { _startingPoint.learnFile(description); }
    /// Sound or a picture has come into the buffer. False: from the wrong place; the server is sent to another one.
    [[nodiscard]] bool received(bool isPicture);

    void questionAnswered(double askedAtMs, bool isAwake);
    [[nodiscard]] bool isNothingToCome() const { return _supply.isNothingToCome(); }

    void update();  ///< to be called often: the server rests once the buffer is filled, else it has to send enough

private:
    /// As far as it is known.
    enum class Server {
        Closed,
        Starting,  // it has not begun yet what it was asked for last
        Playing,
        Resting,  // it has heard of the pause, and sends nothing
    };

    void expectStart(const PlayRange& range, bool reset);
    void standOrGoOn();
    void setElsewhere(bool isElsewhere);
    void restOnceFilled();
    void goOn();
    void passBy();
    void goToNextPlace();
    void goToStartingPoint();
    void giveOrder(const QString& name, const std::vector<Value>& arguments);
    void orderSupply();
    void endStart();
    [[nodiscard]] bool accept(double arrivedMs, bool isPicture);

    MessageChannel& _channel;
    PlayBuffer& _buffer;
    Server _server = Server::Closed;
    double _placeMs = 0;                 // where it was sent last
    double _sentAtMs = 0;                // when
    bool _isTakingOver = false;          // what it was asked for last
    bool _isPassedBy = false;            // nobody wants that place any more, and nothing is sent of it
    std::optional<double> _nextPlaceMs;  // to go to once it has answered
    std::optional<double> _questionMs;   // when the last one was asked that it has answered
    StartingPoint _startingPoint;
    Resumption _resumption;
    Supply _supply;
    int _unansweredOrders = 0;  // to go to a place, to rest, or to go on
    double _orderedAtMs = 0;    // the last of them
    double _reserveMs = 0;

    // Reasons to stand still
    bool _isPaused = false;
    bool _isHeld = false;
    bool _isElsewhere = false;
};

}  // namespace aulivo
