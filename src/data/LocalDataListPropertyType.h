#pragma once

namespace aulivo {

/// The stored list of resume positions.
struct LocalDataListPropertyType {
    static constexpr int MAX_LENGTH = 100;  ///< older entries are dropped
    static constexpr int RESUME = 1;        ///< the kind of a resume entry
};

}  // namespace aulivo
