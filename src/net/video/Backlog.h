#pragma once

#include <optional>

namespace aulivo {

/// What a line holds back of a live stream because it carries less than is sent: all comes later and later. After a
/// stall it soon comes in time again, and what an encoder or a server leaves out makes nothing late.
class Backlog {
public:
    /// Another stream comes now, behind all that still waits on the line.
    void restart();
    /// To be called each second. Up to where the server can have sent the stream by now: PlayStream::sentToMs.
    void add(double sentToMs, double nowMs);
    [[nodiscard]] bool isGrowing() const { return _isGrowing; }

private:
    std::optional<double> _sentAheadMs;  // of the machine's clock, a second ago
    double _laterMs = 0;                 // than a second before
    double _lateMs = 0;
    bool _isGrowing = false;
};

}  // namespace aulivo
