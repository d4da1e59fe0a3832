#pragma once

namespace aulivo {

/// Whether the settings of a recording or a document can be used.
enum class DefineDataValidatorType : int {
    VALID = 1,
    EMPTY_DATA = -1,
    ERROR = -2,            ///< the gateway reports an error
    INADEQUATE_DATA = -3,  ///< something is missing; the service's operators have been told
};

}  // namespace aulivo
