#pragma once

#include <optional>

namespace aulivo {

/// How a recording's server goes on after a rest. Some do so by a clock of their own, which may be anywhere, and have
/// to be sent back to where they had ended.
class Resumption {
public:
    void begin(double placeMs);  ///< from there on it has to send
    void end() { _placeMs.reset(); }
    /// None: it has been sent elsewhere since.
    [[nodiscard]] std::optional<double> placeMs() const { return _placeMs; }

    /// Something has come. False, once at most: it is the first, and from elsewhere, or from before the key frame that
    /// the place needs.
    [[nodiscard]] bool accept(double arrivedMs, double keyFrameMs);
    /// Something has come from the right place. Where the server had to be sent back, that shows whether it was wrong.
    void learn(double arrivedMs);

private:
    std::optional<double> _placeMs;
    double _beganAtMs = 0;
    bool _isJudged = false;
    std::optional<double> _doubtedMs;  // what came first, and seemed to be too late
    bool _isReliable = false;          // there was nothing before that
};

}  // namespace aulivo
