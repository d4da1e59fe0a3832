#pragma once

#include <QByteArray>
#include <cstdint>
#include <deque>

namespace aulivo {

/// A stream's sound, or its pictures: what has come and has not been played yet, in the order of its time.
class PlayLine {
public:
    struct Unit {
        bool isVideo = false;
        bool isHeader = false;  ///< what a decoder must know beforehand: due at once
        bool isKeyFrame = false;
        double positionMs = 0;   ///< its place; 0 for headers
        double seenLaterMs = 0;  ///< where pictures are decoded in another order than they are seen
        QByteArray body;
    };

    [[nodiscard]] static std::int64_t sizeOf(const Unit& unit);
    void hold(Unit unit);
    Unit takeFirst();
    /// Headers stay: decoders may still need them.
    template <class Predicate>
    void leaveOut(Predicate isMeant);
    void moveBack(double ms);                                   ///< all that is held
    void moveBackTo(double ms);                                 ///< what is held for later
    [[nodiscard]] double lastKeyFrameMs(double untilMs) const;  ///< minus infinity if none is held
    [[nodiscard]] const std::deque<Unit>& units() const { return _units; }
    [[nodiscard]] std::int64_t heldBytes() const { return _heldBytes; }

private:
    std::deque<Unit> _units;
    std::int64_t _heldBytes = 0;
};

template <class Predicate>
void PlayLine::leaveOut(Predicate isMeant)
{
    std::erase_if(_units, [&](const Unit& unit) {
        const bool goes = !unit.isHeader && isMeant(unit);
        _heldBytes -= goes ? sizeOf(unit) : 0;
        return goes;
    });
}

}  // namespace aulivo
