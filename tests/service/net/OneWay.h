#pragma once

#include <QtGlobal>
#include <deque>
#include <functional>
#include <optional>

#include "runtime/time/Schedule.h"

namespace aulivo::service {

/// One direction of a line: a narrow place, and a short queue before it, as in a router. While there is room, all who
/// have something to send take turns. What is in the queue is carried, whether or not anybody still waits for it.
class OneWay final {
public:
    struct Packet {
        qint64 bytes = 0;  ///< none: there is nothing to send for now
        std::function<void()> arrive;
    };

    explicit OneWay(qint64 mostQueued) : _mostQueued(mostQueued) {}
    ~OneWay() { Schedule::instance().cancel(_next); }
    OneWay(const OneWay&) = delete;
    OneWay& operator=(const OneWay&) = delete;

    void setBytesPerSecond(std::optional<double> limit);  ///< none: all comes at once; 0: nothing does
    void setLength(double ms) { _lengthMs = ms; }         ///< of a line with a limit; at first: to a server nearby
    /// Nothing is on its way, and nothing would take any time.
    [[nodiscard]] bool isFree() const;

    void giveTurns(const void* sender, std::function<Packet()> next);  ///< until it has nothing to send
    void send(Packet small);                                           ///< there is always room for it

private:
    struct Sender {
        const void* key;
        std::function<Packet()> next;
    };
    struct Arrival {
        double atMs;
        std::function<void()> arrive;
    };

    void carry();
    void carryOn(double afterMs);
    void earn();
    [[nodiscard]] bool mayCarryNext() const;
    void fillQueue();

    qint64 _mostQueued;
    std::optional<double> _bytesPerSecond;
    double _lengthMs = 20;
    double _mayCarry = 0;  // bytes
    double _earnedAtMs = 0;
    std::deque<Sender> _senders;
    std::deque<Packet> _queue;
    qint64 _queuedBytes = 0;
    std::deque<Arrival> _underway;
    Schedule::Ticket _next = 0;
    double _nextAtMs = 0;
};

}  // namespace aulivo::service
