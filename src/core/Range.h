#pragma once

namespace aulivo {

/// Numbers from one end to the other, both included. Nobody has one yet.
struct Range {
    double from;
    double to;

    [[nodiscard]] bool check(double value) const { return from <= value && value <= to; }
};

}  // namespace aulivo
