#pragma once

#include "runtime/rtmp/TunnelRequests.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// Bytes within HTTP requests, for networks that let nothing else through. One request at a time carries what there is
/// to send and brings back what has come.
class TunnelTransport final : public Transport {
public:
    explicit TunnelTransport(const RtmpAddress& address);
    ~TunnelTransport() override;

    void open() override;
    void send(const QByteArray& bytes) override;
    void close() override;
    [[nodiscard]] std::int64_t bytesToSend() const override { return _outgoing.size() + _underWay; }

private:
    enum class Stage { New, Opening, Open, Leaving, Closed };

    void post(const QString& path, const QByteArray& body);
    void exchange();
    void answered(const QByteArray& answer);
    void failed(const QString& reason);
    bool goOnLeaving();
    void received(const QByteArray& answer);
    void leave();
    void giveUp();
    void lost(const QString& reason);
    void planNext(double ms, void (TunnelTransport::*step)());

    QString _session;
    Stage _stage = Stage::New;
    int _nextNumber = 0;
    int _idleSteps = 0;
    bool _isWaiting = false;  // for the answer to a request
    QByteArray _outgoing;
    std::int64_t _underWay = 0;  // in the present request
    std::shared_ptr<TunnelRequests> _requests;
    Schedule::Ticket _next = 0;
};

}  // namespace aulivo
