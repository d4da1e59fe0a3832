#pragma once

#include <QtGlobal>

namespace aulivo {

/// What the answer to one kind of request may cost. A request that goes beyond ends as an IoError.
struct HttpLimits {
    double silenceMs = 60'000;        ///< of a server that has got the request; 0: as long as its sender waits
    qint64 bytes = 64 * 1024 * 1024;  ///< of the answer

    static const HttpLimits call;
    static const HttpLimits picture;
    static const HttpLimits text;
    static const HttpLimits upload;
};

inline constexpr HttpLimits HttpLimits::call{.silenceMs = 0};  // its caller knows how long to wait
inline constexpr HttpLimits HttpLimits::picture{.silenceMs = 20'000, .bytes = 32 * 1024 * 1024};
inline constexpr HttpLimits HttpLimits::text{};
inline constexpr HttpLimits HttpLimits::upload{};

}  // namespace aulivo
