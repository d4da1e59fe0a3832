#include "runtime/amf/ByteReader.h"

#include "runtime/amf/AmfLimits.h"
#include "runtime/object/Error.h"

namespace aulivo {

std::uint8_t ByteReader::peek() const
{
    if (left() < 1)
        throw Error(QStringLiteral("The message ends too soon"));
    return static_cast<std::uint8_t>(_bytes[_position]);
}

void ByteReader::countValues(qsizetype more)
{
    _valueCount += more;
    if (_valueCount > amfLimits::values)
        throw Error(QStringLiteral("A message holds too many values"));
}

const char* ByteReader::take(qsizetype count)
{
    if (count < 0 || count > left())
        throw Error(QStringLiteral("The message ends too soon"));
    const char* start = _bytes.constData() + _position;
    _position += count;
    return start;
}

}  // namespace aulivo
