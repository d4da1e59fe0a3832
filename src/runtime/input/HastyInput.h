#pragma once

#include <QRectF>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

namespace aulivo {

class Node;
class Stage;

/// A finger sets out before it arrives, and keys are typed without a look: what they meet may have come meanwhile.
/// Tells which taps and keys were meant for what could be seen before, by two rules:
/// - what has come by itself or by a key takes none for half a second, nor does what has been uncovered by itself; only
///   who has gone back expects to be asked, and may tap at once;
/// - the second of two quick taps belongs to what the first one has hit, or was meant for.
/// Nobody taps in vain for long: who goes on quickly hits what has come about a second later, and what their own tap
/// has led to after 1.6 s.
class HastyInput {
public:
    void surprisedBy(const std::shared_ptr<const Node>& window, bool isAnswerToBack = false);
    void surprisedBy(const QRectF& uncovered);  ///< on the stage

    /// Each tap, as it begins; those that follow are judged by it. False: it is hasty.
    [[nodiscard]] bool acceptTap(const Stage& stage, QPointF place);
    /// True once the pointer has left the place of the last tap, which no longer counts then.
    bool leaveTap(QPointF place);
    /// Each key. False: it is hasty; typing that goes on while a window comes isn't meant for it either.
    [[nodiscard]] bool acceptKey(const Node& target, int keyCode);

private:
    static constexpr double never = std::numeric_limits<double>::infinity();

    struct Surprise {
        std::weak_ptr<const Node> window;  // none: it has gone
        QRectF uncovered;
        bool takesTaps = false;
        double tapsFrom = never;
        double keysFrom = never;
    };
    struct Tap {
        QPointF place;
        double time = 0;
        std::weak_ptr<Node> hearer;
        double ownsTapsUntil = 0;  // the quick ones that follow it
    };

    void remember(const std::shared_ptr<Surprise>& surprise);
    [[nodiscard]] bool isSurprising(const Node* target, QPointF place) const;

    std::vector<std::shared_ptr<Surprise>> _surprises;
    std::optional<Tap> _lastTap;  // or the last of a quick series, with what that has hit
};

}  // namespace aulivo
