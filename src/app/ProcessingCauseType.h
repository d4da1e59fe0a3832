#pragma once

namespace aulivo {

/// Why the client is busy. The overlay stays while any cause is set.
enum class ProcessingCauseType : int {
    FORCE_HIDE_PROCESS = 1,  ///< only to hide: clears all the others
    DEACTIVE_APP_SCREEN = 2,
    GET_LIVE_INFO = 3,
    GET_LIVE_INFO_FROM_KEY = 4,
    CONNECT_LIVE = 5,
    GET_ONDEMNAD_INFO = 7,
    GET_ONDEMNAD_SESSION = 8,
    AUTH_CONTENTS_PW = 9,
    CONNECT_ONDEMAND = 10,
    GET_CHECKER_INFO = 11,
    GET_DOCUMENT_INFO = 12,
    CONNECT_DOCUMENT = 13,
};

[[nodiscard]] constexpr bool isProcessingCause(int value)
{
    return value >= 1 && value <= 13 && value != 6;
}

}  // namespace aulivo
