#pragma once

#include <QByteArray>
#include <cstdint>

namespace aulivo {

/// Adds a number of at most 29 bits as AMF3 has it: in one to four bytes.
inline void appendAmf3Integer(QByteArray& bytes, std::uint32_t number)
{
    if (number >= 0x200000) {
        bytes += static_cast<char>(number >> 22 | 0x80);
        bytes += static_cast<char>(number >> 15 | 0x80);
        bytes += static_cast<char>(number >> 8 | 0x80);
        bytes += static_cast<char>(number);
        return;
    }
    if (number >= 0x4000)
        bytes += static_cast<char>(number >> 14 | 0x80);
    if (number >= 0x80)
        bytes += static_cast<char>(number >> 7 | 0x80);
    bytes += static_cast<char>(number & 0x7F);
}

}  // namespace aulivo
