#pragma once

#include "runtime/object/Error.h"

namespace aulivo {

/// What the database refused, and why. `id` is SQLite's extended result code.
class DatabaseError final : public Error {
public:
    static constexpr int uniqueConstraint = 2206;

    using Error::Error;

    /// `uniqueConstraint` when a row with the same unique key exists, else the same as `id`.
    [[nodiscard]] int detailCode() const;
    /// The file is damaged, no database at all, or was written with another key.
    [[nodiscard]] bool isUnreadableFile() const;
    [[nodiscard]] bool isFullDisk() const;
};

}  // namespace aulivo
