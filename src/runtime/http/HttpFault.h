#pragma once

namespace aulivo {

/// Ids of the errors that loaders tell of.
enum HttpFault : int {
    CouldNotBeHad = 0,  ///< another attempt may bring it
    Unusable = 1,       ///< the server has sent something else than was wanted, and would again
};

}  // namespace aulivo
