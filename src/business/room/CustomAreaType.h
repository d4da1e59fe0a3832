#pragma once

#include <cstdint>

namespace aulivo {

/// The areas beside the pictures and the board that a seminar can choose.
struct CustomAreaType {
    static constexpr std::uint32_t CHAT = 1;
    static constexpr std::uint32_t SEMINAR_INFO = 2;

    [[nodiscard]] static bool isExistsType(std::uint32_t type) { return type == CHAT || type == SEMINAR_INFO; }
};

}  // namespace aulivo
