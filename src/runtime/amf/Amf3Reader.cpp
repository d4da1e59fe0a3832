/*
 * Turns AMF3 bytes into Values, with a marker byte for the kind and mostly a variable-length
 * header behind it. The lowest bit of a header tells whether the content follows or an earlier one
 * is meant by its number. There are three separate tables for this: texts, class descriptions, and
 * values such as objects, arrays and dates. Each must grow in exactly the order of the message, or
 * later references hit the wrong entry. Nested values come back through read(), which counts them
 * against the limit of the message.
 */
#include "runtime/amf/Amf3Reader.h"

#include "runtime/amf/AssociativeList.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

// The values are the marker bytes on the wire, counted from 0, so neither order nor gaps may
// change.
enum Marker : std::uint8_t {
    Undefined,
    Null,
    False,
    True,
    Integer,
    Double,
    Text,
    XmlDocument,
    DateMarker,
    Array,
    ObjectMarker,
    Xml,
    ByteArray,
    IntegerVector,
    UnsignedVector,
    DoubleVector,
    ObjectVector,
    Dictionary,
};

}  // namespace

Value Amf3Reader::read()
{
    _bytes.countValues(1);
    switch (const auto marker = _bytes.number<std::uint8_t>()) {
    case Undefined: return {};
    case Null: return nullptr;
    case False: return false;
    case True: return true;
    case Integer: {
        constexpr std::int32_t unusedBits = 3;
        // The number has 29 bits, the highest of them its sign. Shifting left by 3 moves that bit
        // to the top, and shifting the signed number back spreads it: 0x1FFFFFFF becomes
        // 0xFFFFFFF8, which is -8, and then -1.
        return static_cast<std::int32_t>(readInteger() << unusedBits) >> unusedBits;
    }
    case Double: return _bytes.number<double>();
    case Text: return readText();
    case XmlDocument:
    case Xml: return referable([this](std::uint32_t header) { return Value(_bytes.text(header)); });
    // The rest of a date's header means nothing, but a date takes a place in the table like the
    // others.
    case DateMarker: return referable([this](std::uint32_t) { return Value(Date{_bytes.number<double>()}); });
    case Array: return referable([this](std::uint32_t header) { return readArray(header); });
    case ObjectMarker: return referable([this](std::uint32_t header) { return readObject(header); });
    case ByteArray: return referable([this](std::uint32_t header) { return Value(_bytes.bytes(header)); });
    case IntegerVector:
        return referable([this](std::uint32_t header) {
            return readVector(header, [this] { return Value(_bytes.number<std::int32_t>()); });
        });
    case UnsignedVector:
        return referable([this](std::uint32_t header) {
            return readVector(header, [this] { return Value(_bytes.number<std::uint32_t>()); });
        });
    case DoubleVector:
        return referable([this](std::uint32_t header) {
            return readVector(header, [this] { return Value(_bytes.number<double>()); });
        });
    case ObjectVector:
        return referable([this](std::uint32_t header) {
            _bytes.skip(1);  // whether its length is fixed
            readText();      // the class of its items
            Value list = Value::list();
            // Nothing is counted ahead as in readVector, because read() counts each item itself.
            for (; header > 0; --header)
                list.append(read());
            return list;
        });
    case Dictionary: return referable([this](std::uint32_t header) { return readDictionary(header); });
    default: throw Error(QStringLiteral("A message holds a value of unknown kind %1").arg(marker));
    }
}

/// One to four bytes: seven bits of each but the fourth, which gives eight.
std::uint32_t Amf3Reader::readInteger()
{
    // The high bit of the first three bytes says that another follows: 0x81 0x00 gives 1 << 7 | 0
    // = 128. Three times seven bits and the eight of the fourth byte make 29.
    std::uint32_t number = 0;
    for (int i = 0; i < 3; ++i) {
        const auto byte = _bytes.number<std::uint8_t>();
        number = number << 7 | (byte & 0x7F);
        if (!(byte & 0x80))
            return number;
    }
    return number << 8 | _bytes.number<std::uint8_t>();
}

QString Amf3Reader::readText()
{
    // Header 7 (binary 111) means that 3 bytes of text follow; header 4 (binary 100) means the
    // text at place 2 of those read before.
    const std::uint32_t header = readInteger();
    if (header & 1) {
        const QString text = _bytes.text(header >> 1);
        // The empty text gets no place. If it did, all later references to texts would be off by
        // one.
        if (!text.isEmpty())
            _texts.push_back(text);
        return text;
    }
    if (header >> 1 >= _texts.size())
        throw Error(QStringLiteral("A message refers to a text that it does not hold"));
    // A reference of a byte or so can stand for a long text, so its full length is counted each
    // time.
    _bytes.countText(_texts[header >> 1]);
    return _texts[header >> 1];
}

template <class Read>
Value Amf3Reader::referable(Read read)
{
    // Only the lowest bit is used up here. `read` gets the rest, which is a length or a count for
    // some kinds and holds further flags for objects.
    const std::uint32_t header = readInteger();
    return header & 1 ? _references.add([&] { return read(header >> 1); }) : _references.find(header >> 1);
}

Value Amf3Reader::readArray(std::uint32_t count)
{
    AssociativeList named;
    bool hasNames = false;
    // The named entries come first and end with an empty name; the `count` items without names
    // follow.
    for (QString key = readText(); !key.isEmpty(); key = readText()) {
        named.add(key, read());
        hasNames = true;
    }
    _bytes.countValues(named.size());
    // With names alone, finish() decides between list and record. An array with neither names nor
    // items goes on and becomes an empty list.
    if (count == 0 && hasNames)
        return named.finish();
    Value list = Value::list();
    for (; count > 0; --count)
        list.append(read());
    const Value names = named.finish();
    for (const auto& [key, value] : names.entries())
        list.set(key, value);
    return list;
}

// Bit 0 tells whether the description follows or is an earlier one, bit 1 is external, bit 2
// dynamic, and the rest is the number of members. Header 5 (binary 101) is a new, dynamic class
// without fixed members.
Amf3Reader::Traits Amf3Reader::readTraits(std::uint32_t header)
{
    if (!(header & 1)) {
        if (header >> 1 >= _traits.size())
            throw Error(QStringLiteral("A message refers to a class that it does not describe"));
        return _traits[header >> 1];
    }
    Traits traits;
    traits.external = header & 2;
    traits.dynamic = header & 4;
    traits.className = readText();
    if (!traits.external) {
        for (std::uint32_t left = header >> 3; left > 0; --left)
            traits.members.append(readText());
    }
    _traits.push_back(traits);
    return traits;
}

Value Amf3Reader::readObject(std::uint32_t header)
{
    // This is a copy on purpose: reading the members may add further classes to _traits and move
    // its elements.
    const Traits traits = readTraits(header);
    if (traits.external) {
        // Collections write nothing but the list or object that they wrap. What others write, only they can read.
        if (traits.className.endsWith(u"ArrayCollection") || traits.className.endsWith(u"ObjectProxy"))
            return read();
        throw Error(u"A message holds an object that only its own class can read: "_s + traits.className);
    }
    Value record = Value::record();
    for (const QString& member : traits.members) {
        // A class is described once but may serve many objects, and each of them holds the names
        // again, so they are counted for each.
        _bytes.countText(member);
        record.set(member, read());
    }
    if (traits.dynamic) {
        for (QString key = readText(); !key.isEmpty(); key = readText())
            record.set(key, read());
    }
    return record;
}

template <class ReadItem>
Value Amf3Reader::readVector(std::uint32_t count, ReadItem readItem)
{
    _bytes.skip(1);  // whether its length is fixed
    // The items do not pass through read(), so they are counted here, before the first is made.
    _bytes.countValues(count);
    Value list = Value::list();
    for (; count > 0; --count)
        list.append(readItem());
    return list;
}

Value Amf3Reader::readDictionary(std::uint32_t count)
{
    _bytes.skip(1);  // whether its keys are weak
    Value record = Value::record();
    for (; count > 0; --count) {
        // The key has a statement of its own because C++ does not fix the order in which arguments
        // are evaluated; two reads in one call could swap key and value.
        const QString key = read().toText();
        record.set(key, read());
    }
    return record;
}

}  // namespace aulivo
