#pragma once

#include <QByteArrayList>

#include "runtime/rtmp/ChunkWriter.h"
#include "runtime/rtmp/SendLog.h"
#include "runtime/rtmp/Transport.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// What a connection sends. Pictures go out piece by piece, and only as fast as the network takes them: sound doesn't
/// wait behind them, but goes between. Commands and data come behind the pictures that were sent before them. In a
/// tunnel all waits for answers together, so nothing waits here.
class Outbox {
public:
    explicit Outbox(std::shared_ptr<Transport> transport) : _transport(std::move(transport)) {}
    ~Outbox() { Schedule::instance().cancel(_next); }
    Q_DISABLE_COPY_MOVE(Outbox)

    void send(const RtmpMessage& message);
    void finish();  ///< gives the network all that waits here, whether or not it has room

    [[nodiscard]] const SendLog& log();             ///< as of now
    [[nodiscard]] double picturesWaitedMs() const;  ///< how long the first of them has been waiting here

private:
    struct Picture {
        double sentAtMs = 0;
        QByteArrayList pieces;  // that are left
    };

    [[nodiscard]] bool isPieceDue() const;
    void give(const QByteArray& bytes);
    void goOn();

    std::shared_ptr<Transport> _transport;
    ChunkWriter _writer;
    SendLog _log;
    std::deque<Picture> _pictures;
    double _gavePieceAtMs = 0;
    Schedule::Ticket _next = 0;  // while any wait
};

}  // namespace aulivo
