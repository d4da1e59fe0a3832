#pragma once

#include <cstdint>
#include <optional>

namespace aulivo {

/// How much of a recording its server is asked for, by telling it the length of the buffer (RTMP: Set Buffer Length).
/// It is never more at once than the line carries in a moment: all that is underway comes before any other place that
/// is asked for meanwhile, and some servers hang up on who goes elsewhere while much waits. Servers count from where
/// they have begun to send, which may be long before the place that is wanted, and go on from there by themselves as
/// time passes.
class Supply {
public:
    void restart(double fromMs);          ///< the server begins or goes on, and all up to there is here
    void rest() { _formerMs = _toldMs; }  ///< until the restart; some servers count on then, others anew
    /// Something has come, while the clock stands at that position.
    void arrived(double placeMs, double positionMs);

    /// The server has answered what it was asked at that time: all that it had sent before has come, too. It is awake
    /// once it has begun to send anything of the place, also another stream.
    void answered(double askedAtMs, bool isAwake);

    /// The length to tell the server, so that in the end it is so far ahead of the clock; none: it knows the right one.
    /// As soon as it can; what lies further ahead is fetched in sips, as somebody may want to go elsewhere.
    [[nodiscard]] std::optional<std::uint32_t> order(double positionMs, double aheadMs, double reserveMs = 0);
    [[nodiscard]] std::optional<std::uint32_t> orderLive(double aheadMs) { return change(aheadMs); }
    [[nodiscard]] bool isNothingToCome() const;  ///< for where the clock stood at the last order
    [[nodiscard]] bool isInVain() const;         ///< likewise, as nothing has come for long; or the line is stuck
    [[nodiscard]] bool mayBeginLate() const;     ///< all the same, as from a disk that sleeps

private:
    struct Beginning {
        double placeMs = 0;
        double atMs = 0;
        double sentFromMs = 0;  // what came first: later than that where it begins at the next key frame
    };

    static constexpr double leastAtOnceMs = 1000;

    void judgeBeginning(double placeMs, double positionMs);
    void judgeLine(double placeMs);
    [[nodiscard]] std::optional<std::uint32_t> change(double lengthMs);

    std::optional<Beginning> _began;  // none: nothing has come since the restart
    Beginning _flow;                  // from there on it is judged how much comes at once
    double _atOnceMs = leastAtOnceMs;
    double _heardAtMs = 0;   // or restarted
    double _answeredMs = 0;  // asked then
    bool _isAwake = false;   // as of then
    double _lackedAtMs = 0;  // when it was last asked for less than is needed next
    double _formerMs = 0;    // the length told before the last rest; 0: there was none
    double _wantedMs = 0;    // the place at the restart
    double _arrivedMs = 0;   // the latest place
    double _askedToMs = 0;   // a place
    double _aheadMs = 0;     // so far it is to be
    double _toldMs = -1;
};

}  // namespace aulivo
