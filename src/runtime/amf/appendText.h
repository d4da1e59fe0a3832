#pragma once

#include <QString>

#include "runtime/amf/appendNumber.h"

namespace aulivo {

/// Adds a name as the wire has it: behind its length in bytes, of which there are at most 65535.
inline void appendText(QByteArray& bytes, const QString& text)
{
    const QByteArray utf8 = text.toUtf8().left(0xFFFF);
    appendNumber(bytes, static_cast<std::uint16_t>(utf8.size()));
    bytes += utf8;
}

}  // namespace aulivo
