#pragma once

#include "runtime/rtmp/TunnelRequests.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// Bytes within HTTP requests, for networks that let nothing else through. Each request carries what there is to send
/// and brings back what has come. While an answer takes its time, the next request goes over another connection:
/// servers know tunnels by their numbers, and proxies may drop what is sent behind a request on the same one.
class TunnelTransport final : public Transport {
public:
    explicit TunnelTransport(const RtmpAddress& address);
    ~TunnelTransport() override;

    void open() override;
    void send(const QByteArray& bytes) override;
    void close() override;
    [[nodiscard]] std::int64_t bytesToSend() const override { return _outgoing.size() + _underWay; }
    [[nodiscard]] std::uint32_t packetsHeldBack() const override;
    [[nodiscard]] bool isTunnel() const override { return true; }

private:
    enum class Stage { New, Opening, Open, Leaving, Closed };

    struct Answer {
        std::optional<int> wishedSteps;  // until the next request: its first byte
        bool hasContent = false;         // beyond that
        std::optional<double> beganAtMs;
    };

    void listenTo(TunnelRequests& requests);
    void post(TunnelRequests& requests, const QString& path, const QByteArray& body);
    void exchange();
    void exchangeOver(TunnelRequests& requests);
    void look();
    void begin();
    void goOn();
    [[nodiscard]] QByteArray takeAnswers();
    [[nodiscard]] QByteArray takeAnswer();
    void rest();
    void goAhead();
    [[nodiscard]] bool hasArrived() const;  // all that was sent
    void leave();
    void giveUp();
    void lost(const QString& reason);
    void planNext(double ms, void (TunnelTransport::*step)());

    QString _session;
    Stage _stage = Stage::New;
    int _nextNumber = 0;
    int _idleSteps = 0;
    QByteArray _outgoing;
    std::int64_t _underWay = 0;                 // in the latest request
    std::shared_ptr<TunnelRequests> _requests;  // whose answer is passed on
    Answer _answer;
    std::shared_ptr<TunnelRequests> _ahead;  // whose answer comes behind that
    bool _isAheadAsked = false;
    Schedule::Ticket _next = 0;
};

}  // namespace aulivo
