#pragma once

#include <cstdint>

namespace aulivo {

/// Why a server connection failed.
struct LiveServerConnectionErrorReason {
    enum Code : std::uint32_t {
        ERROR_REJECTED = 16,                      ///< for a reason of the server's own
        ERROR_REJECTED_ALREADY_END_SEMINAR = 17,  ///< "ALREADY_END_SEMINAR"; live only
        ERROR_REJECTED_INVALID_USERNAME = 18,     ///< "ALREADY": the name is in use; live only
        ERROR_REJECTED_FULL = 19,                 ///< "FULL", for a recording "FULL_ONDEMAND"
        ERROR_REJECTED_LICENSE_LIMIT = 20,        ///< the message contains "License.Limit.Exceeded"
        ERROR_INVALID_APP = 32,
        ERROR_CONNECT_FAILED = 48,
        ERROR_SHUT_DOWN = 64,
        ERROR_CALL_FAILED = 80,
        ERROR_FAILED_CONNECT_RESULT = 96,  ///< the relay did not confirm in time
    };
};

}  // namespace aulivo
