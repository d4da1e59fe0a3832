/*
 * Sorts SQLite's extended codes into cases that callers can act on. The low byte is the primary
 * code: 267 is 256 + 11 and so counts as SQLITE_CORRUPT.
 */
#include "runtime/store/DatabaseError.h"

#include <sqlite3.h>

namespace aulivo {

int DatabaseError::detailCode() const
{
    return id() == SQLITE_CONSTRAINT_UNIQUE ? uniqueConstraint : id();
}

bool DatabaseError::isUnreadableFile() const
{
    const int primaryCode = id() & 0xFF;
    return primaryCode == SQLITE_NOTADB || primaryCode == SQLITE_CORRUPT;
}

bool DatabaseError::isFullDisk() const
{
    return (id() & 0xFF) == SQLITE_FULL;
}

}  // namespace aulivo
