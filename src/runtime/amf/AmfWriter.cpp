/*
 * Writes Values as AMF0 or AMF3 by walking them recursively, with the depth handed down as a
 * parameter. Each kind puts down its marker byte and then its content, and whatever leaves the
 * switch by break ends as null. The bytes gather in _bytes over all calls of write(), so several
 * values make up one message.
 */
#include "runtime/amf/AmfWriter.h"

#include <cmath>

#include "runtime/amf/appendAmf3Integer.h"
#include "runtime/amf/appendText.h"
#include "runtime/value/limits.h"

namespace aulivo {
namespace {

// The largest number that 29 bits with a sign can hold, 268435455; the smallest is -268435456.
// Whole numbers beyond them go out as doubles.
constexpr double largestAmf3Integer = 0x0FFFFFFF;

// Comparing with trunc() turns away fractions and NaN, and the range turns away infinities.
// Negative zero has to be a double, since an integer would lose its sign.
bool isAmf3Integer(double number)
{
    return std::trunc(number) == number && number >= -largestAmf3Integer - 1 && number <= largestAmf3Integer &&
           !(number == 0 && std::signbit(number));
}

}  // namespace

void AmfWriter::write(const Value& value)
{
    if (_version == AmfVersion::Amf0)
        writeAmf0(value, 0);
    else
        writeAmf3(value, 0);
}

void AmfWriter::writeAmf0(const Value& value, int depth)
{
    // The outermost value has depth 0. One that lies deeper than the limit is treated as null,
    // which also ends the recursion.
    switch (depth > limits::depth ? Value::Kind::Null : value.kind()) {
    case Value::Kind::Missing: _bytes += '\x06'; return;
    case Value::Kind::Boolean:
        _bytes += '\x01';
        _bytes += value.truth() ? '\x01' : '\x00';
        return;
    case Value::Kind::Number:
        _bytes += '\x00';
        appendNumber(_bytes, value.toNumber());
        return;
    case Value::Kind::Text: {
        const QByteArray utf8 = value.toText().toUtf8();
        // What counts is the number of UTF-8 bytes, not of characters: 40000 letters "é" are 80000
        // bytes and need the long form with its 32-bit length.
        if (utf8.size() <= 0xFFFF) {
            _bytes += '\x02';
            appendNumber(_bytes, static_cast<std::uint16_t>(utf8.size()));
        } else {
            _bytes += '\x0C';
            appendNumber(_bytes, static_cast<std::uint32_t>(utf8.size()));
        }
        _bytes += utf8;
        return;
    }
    case Value::Kind::List:
        _bytes += '\x0A';
        appendNumber(_bytes, static_cast<std::uint32_t>(value.items().size()));
        for (const Value& item : value.items())
            writeAmf0(item, depth + 1);
        return;
    case Value::Kind::Record:
        _bytes += '\x03';
        for (const auto& [key, entry] : value.entries()) {
            appendText(_bytes, key);
            writeAmf0(entry, depth + 1);
        }
        // The length 3 is needed because the text begins with zero bytes, at which append() would
        // otherwise stop. An empty key before it does no harm: no value written here has the
        // marker 9.
        _bytes.append("\x00\x00\x09", 3);
        return;
    case Value::Kind::Date:
        _bytes += '\x0B';
        appendNumber(_bytes, value.toNumber());
        appendNumber(_bytes, std::uint16_t{0});
        return;
    case Value::Kind::Null:
    case Value::Kind::Bytes:
    case Value::Kind::Object: break;
    }
    _bytes += '\x05';
}

void AmfWriter::writeAmf3(const Value& value, int depth)
{
    switch (depth > limits::depth ? Value::Kind::Null : value.kind()) {
    case Value::Kind::Missing: _bytes += '\x00'; return;
    case Value::Kind::Boolean: _bytes += value.truth() ? '\x03' : '\x02'; return;
    case Value::Kind::Number:
        if (const double number = value.toNumber(); isAmf3Integer(number)) {
            _bytes += '\x04';
            // The cast goes through a signed integer because turning a negative double straight
            // into an unsigned one is undefined. The mask keeps 29 bits: -1 becomes 0x1FFFFFFF,
            // which Amf3Reader turns back into -1.
            appendAmf3Integer(_bytes, static_cast<std::uint32_t>(static_cast<std::int32_t>(number)) & 0x1FFFFFFF);
        } else {
            _bytes += '\x05';
            appendNumber(_bytes, number);
        }
        return;
    case Value::Kind::Text:
        _bytes += '\x06';
        writeAmf3Text(value.toText());
        return;
    case Value::Kind::List:
        _bytes += '\x09';
        // The low bit says that the content follows, so 3 items give the header 7.
        appendAmf3Integer(_bytes, static_cast<std::uint32_t>(value.items().size()) << 1 | 1);
        // The empty name closes the part with named entries, which must stand before the items
        // even if there are none.
        writeAmf3Text({});
        for (const Value& item : value.items())
            writeAmf3(item, depth + 1);
        return;
    case Value::Kind::Record:
        // 0x0B is binary 1011: object and class both follow here, not external, dynamic, no fixed
        // members. The 0x01 is the empty class name.
        _bytes.append("\x0A\x0B\x01", 3);  // an object without class, whose members are all named here
        for (const auto& [key, entry] : value.entries()) {
            if (key.isEmpty())
                continue;  // an empty name would end the object
            writeAmf3Text(key);
            writeAmf3(entry, depth + 1);
        }
        writeAmf3Text({});
        return;
    case Value::Kind::Date:
        _bytes.append("\x08\x01", 2);
        appendNumber(_bytes, value.toNumber());
        return;
    case Value::Kind::Bytes: {
        const QByteArray bytes = value.toBytes();
        _bytes += '\x0C';
        appendAmf3Integer(_bytes, static_cast<std::uint32_t>(bytes.size()) << 1 | 1);
        _bytes += bytes;
        return;
    }
    case Value::Kind::Null:
    case Value::Kind::Object: break;
    }
    _bytes += '\x01';
}

// The empty text becomes the single byte 0x01, which also serves as the end of named entries.
void AmfWriter::writeAmf3Text(const QString& text)
{
    const QByteArray utf8 = text.toUtf8();
    appendAmf3Integer(_bytes, static_cast<std::uint32_t>(utf8.size()) << 1 | 1);
    _bytes += utf8;
}

}  // namespace aulivo
