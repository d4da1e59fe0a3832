#pragma once

#include <memory>
#include <optional>

#include "runtime/object/Callback.h"
#include "runtime/tween/Easing.h"

namespace aulivo {

class Node;

/// Where a node shall move, how and how long. Can be kept and run any number of times.
struct Tween {
    std::optional<double> x;
    std::optional<double> y;
    std::optional<double> width;
    std::optional<double> height;
    std::optional<double> alpha;
    double seconds = 1;
    double delaySeconds = 0;
    Easing easing = easing::easeOutExpo;
    Callback<void()> onComplete;  ///< called from a frame tick, unless the movement was stopped or taken over

    /// Starts at what the properties are when the delay is over. Takes over properties that are moved already: the
    /// older tween goes on with what is left to it, and never completes.
    void run(const std::shared_ptr<Node>& node) const;

    static void stop(const Node* node);  ///< leaves the node where it is
    static void stopAll();
    [[nodiscard]] static bool isRunning(const Node* node);
};

}  // namespace aulivo
