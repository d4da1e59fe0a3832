#pragma once

#include <QByteArray>
#include <QtEndian>

namespace aulivo {

/// Adds a number as the wire has it: the highest byte first.
template <class Number>
void appendNumber(QByteArray& bytes, Number number)
{
    const Number bigEndian = qToBigEndian(number);
    bytes.append(reinterpret_cast<const char*>(&bigEndian), sizeof bigEndian);
}

}  // namespace aulivo
