#pragma once

#include <QByteArray>
#include <span>

namespace aulivo::testing {

/// One of the places where bytes from outside are understood.
struct Reader {
    const char* name;
    /// Takes any bytes. Throws when what was read contradicts itself; crashes and endless loops tell the rest.
    void (*read)(const QByteArray& bytes);
};

[[nodiscard]] std::span<const Reader> readers();

}  // namespace aulivo::testing
