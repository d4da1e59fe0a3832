#pragma once

#include "service/net/Link.h"

namespace aulivo::service {

/// A link whose bytes come and go with HTTP requests.
class TunnelLink final : public Link {
public:
    void receive(const QByteArray& bytes);
    [[nodiscard]] QByteArray fetch() { return std::exchange(_outgoing, {}); }
    [[nodiscard]] bool isFinished() const { return _finished && _outgoing.isEmpty(); }
    void end() { lost(); }  ///< the client said so, or stayed away
    void dropPackets(bool dropped) override { _dropsPackets = dropped; }
    [[nodiscard]] bool dropsPackets() const { return _dropsPackets; }

protected:
    [[nodiscard]] QByteArray read(qint64 most) override;
    void write(const QByteArray& bytes) override { _outgoing += bytes; }
    [[nodiscard]] qint64 unsentBytes() const override { return _outgoing.size(); }
    void finish() override { _finished = true; }
    void abort() override;

private:
    QByteArray _incoming;
    QByteArray _outgoing;
    bool _finished = false;
    bool _dropsPackets = false;
};

}  // namespace aulivo::service
