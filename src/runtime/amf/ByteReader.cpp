/*
 * Hands out the bytes of a message from front to back and keeps count of what is made of them.
 * Each step forward goes through take(), which checks the length first.
 */
#include "runtime/amf/ByteReader.h"

#include <algorithm>

#include "runtime/object/Error.h"
#include "runtime/value/limits.h"

namespace aulivo {

QByteArray ByteReader::bytes(qsizetype count)
{
    // Counted before the bytes are copied, so an excessive length throws without taking memory.
    countValues(count / limits::bytesOfValue);
    return {take(count), count};
}

QString ByteReader::text(qsizetype count)
{
    countValues(count / limits::bytesOfValue);
    return QString::fromUtf8(take(count), count);
}

std::uint8_t ByteReader::peek() const
{
    if (left() < 1)
        throw Error(QStringLiteral("The message ends too soon"));
    return static_cast<std::uint8_t>(_bytes[_position]);
}

void ByteReader::countValues(qsizetype more)
{
    _valueCount += more;
    // The smaller limit holds, so a short message may ask for little more than its own size.
    if (_valueCount > std::min<qsizetype>(limits::values, _bytes.size() + limits::spareValues))
        throw Error(QStringLiteral("A message holds too many values"));
}

void ByteReader::countText(const QString& again)
{
    countValues(again.size() * static_cast<qsizetype>(sizeof(QChar)) / limits::bytesOfValue);
}

// The pointer leads into _bytes, so callers must convert or copy at once.
const char* ByteReader::take(qsizetype count)
{
    if (count < 0 || count > left())
        throw Error(QStringLiteral("The message ends too soon"));
    const char* start = _bytes.constData() + _position;
    _position += count;
    return start;
}

}  // namespace aulivo
