#pragma once

#include <optional>

namespace aulivo {

/// How a recording's server goes on after a rest. Some do so by a clock of their own, which may be anywhere, and have
/// to be sent back to where they had ended.
class Resumption {
public:
    void begin(double placeMs);  ///< from there on it has to send
    void end() { _placeMs.reset(); }
    [[nodiscard]] std::optional<double> placeMs() const
    {
        return _placeMs;
    }  ///< none: it has been sent elsewhere since

    /// What has come first: whether it can be from the right place. Nothing earlier than the key frame can be.
    [[nodiscard]] bool accepts(double arrivedMs, double keyFrameMs);
    /// Something has come since it was sent back. It may have had nothing before what came first.
    void learn(double arrivedMs);

private:
    std::optional<double> _placeMs;
    double _beganAtMs = 0;
    bool _isAccepted = false;
    std::optional<double> _doubtedMs;  // what came first, and seemed to be too late
    bool _isReliable = false;          // it was right
};

}  // namespace aulivo
