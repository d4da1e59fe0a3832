#pragma once

#include "net/Entrance.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ServerConnectionManager;
class Transport;

/// Keeps one connection of a session: has it made anew when it was closed, when an attempt has failed, and when it
/// hangs although its server lets newcomers in, or others are heard. Its owner knows how, the keeper when:
///
///     _keeper = _network->keep(Servers::whiteboard(), {this, &Board::connect});
///
/// It ends with its last owner; from then on nothing is connected any more.
class ConnectionKeeper final : public Object {
public:
    static constexpr double longestPauseMs = 8000;  ///< of all servers together, while there is a network

    ConnectionKeeper(std::shared_ptr<ServerConnectionManager> server, Callback<void()> connect);
    ~ConnectionKeeper() override;

    void connected();
    void lost();         ///< closed by the server, or the attempt has failed
    void connectNow();   ///< for the first time, or as the user wishes; nothing while it is sound
    void connectAnew();  ///< also a sound one

    [[nodiscard]] bool isSound() const { return _state == State::Sound || _state == State::Asked; }
    [[nodiscard]] Entrance entrance() const { return _entrance; }  ///< where it was

    // What is special about it
    Callback<double()> secondsOfSilence;                        ///< while something is awaited on it; else 0
    Callback<bool()> isStillPlayed;                             ///< what it has sent, and would be lost with it
    Callback<void()> onTurn;                                    ///< `isSound` has changed
    Callback<void(const Callback<void()>& answered)> question;  ///< when it is silent; none: "monitorAlive"
    bool isVital = false;        ///< without it there is no network, as far as the user can see
    bool isLeftHanging = false;  ///< until its server speaks again: it is made anew only once it is closed
    bool triesAllWays = false;   ///< in one attempt, which takes its time and says when there are no more

    // For the watch over the network
    [[nodiscard]] bool keeps(const ServerConnectionManager& server) const { return _server.get() == &server; }
    Callback<void()> onHang;                                       ///< for certain
    Callback<void()> onWayIn;                                      ///< there is a network
    Callback<double()> anyHeardAtMs;                               ///< the last time that anybody was
    void look();                                                   ///< once a second
    void doubt();                                                  ///< others hang, and it may as well
    void forgetAnswer();                                           ///< it may hang since then: it is asked again
    void hurry();                                                  ///< its next attempt need not wait any longer
    [[nodiscard]] bool isSettled() const;                          ///< no change is to be expected in a moment
    [[nodiscard]] double missingForMs() const;                     ///< 0: it isn't
    [[nodiscard]] double heardAtMs() const { return _heardAtMs; }  ///< the last time, as of the last look

protected:
    void initialize() override;

private:
    enum class State {
        Sound,
        Asked,  // whether it is still there
        Hanging,
        Waiting,  // for its next attempt
        Connecting,
    };

    static constexpr double usualPatienceSeconds = 5;

    void turnTo(State state);
    void hear();
    [[nodiscard]] double awaitedSinceMs() const;
    [[nodiscard]] bool isAwaitedFor(double seconds) const;
    [[nodiscard]] bool hasSpoken() const { return _heardAtMs > _askedAtMs; }
    [[nodiscard]] bool isSilentAlone() const;
    void ask();
    [[nodiscard]] bool isServed() const;
    void trust();
    void grantPatience();
    void putQuestion();
    void didAnswer();
    void hang();
    void lookForWay();
    void knock();
    void newcomerIsIn();
    void becomeCertain();

    std::shared_ptr<ServerConnectionManager> _server;
    Callback<void()> _connect;
    State _state = State::Waiting;
    double _since = 0;        // it is in this state
    QString _uri;             // where it was connected last
    double _heardAtMs = 0;    // last
    double _askedAtMs = 0;    // or it should have been heard since
    bool _isOnTrial = false;  // it was made anew for its silence, and has neither answered nor brought anything yet
    double _patienceSeconds = usualPatienceSeconds;  // with its silence
    bool _isCertain = false;                         // that it hangs, and hasn't only nothing to say

    Entrance _entrance = Entrance::Unknown;
    bool _isHopeful = false;  // the attempt, as others were heard when it began
    std::shared_ptr<Transport> _newcomer;
    double _knockedAtMs = 0;
    bool _isKnockFair = false;  // there was a network
    bool _isNewcomerIn = false;

    std::shared_ptr<Timer> _pause = make<Timer>(0, 1);
    std::size_t _failures = 0;   // since it last stood for a while
    double _missingSinceMs = 0;  // while it isn't sound
};

}  // namespace aulivo
