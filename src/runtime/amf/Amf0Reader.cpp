/*
 * Turns AMF0 bytes into Values: one byte names the kind, and read() takes what follows it. Records
 * and lists call read() again for their contents, so nesting in the message becomes recursion
 * here. They go through _references, which numbers them in the order in which they begin and
 * limits how deep they nest. A switch marker hands a single value to the AMF3 reader, which takes
 * from the same bytes, so reading goes on behind that value.
 */
#include "runtime/amf/Amf0Reader.h"

#include "runtime/amf/AssociativeList.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

// The values are the marker bytes on the wire, counted from 0 (ObjectEnd is 9, SwitchToAmf3 is
// 17), so the order must stay and nothing may be put in between.
enum Marker : std::uint8_t {
    Number,
    Boolean,
    Text,
    ObjectMarker,
    MovieClip,
    Null,
    Undefined,
    Reference,
    EcmaArray,
    ObjectEnd,
    StrictArray,
    DateMarker,
    LongText,
    Unsupported,
    RecordSet,
    XmlDocument,
    TypedObject,
    SwitchToAmf3,
};

}  // namespace

Value Amf0Reader::read()
{
    _bytes.countValues(1);
    switch (const auto marker = _bytes.number<std::uint8_t>()) {
    case Number: return _bytes.number<double>();
    case Boolean: return _bytes.number<std::uint8_t>() != 0;
    case Text: return _bytes.text();
    case ObjectMarker: return readRecord();
    case Null:
    case Unsupported: return nullptr;
    case Undefined: return {};
    case Reference: return _references.find(_bytes.number<std::uint16_t>());
    case EcmaArray: _bytes.skip(4); return readAssociativeList();  // its length is only a hint
    case StrictArray: return readList();
    case DateMarker: {
        const Date date{_bytes.number<double>()};
        _bytes.skip(2);  // a time zone that nobody fills
        return date;
    }
    case LongText:
    case XmlDocument: return _bytes.text(_bytes.number<std::uint32_t>());
    // The class name is dropped, but it has to be taken off first, since the entries begin right
    // behind it.
    case TypedObject: _bytes.text(); return readRecord();
    // The same reader serves the whole message, so texts and classes from an earlier switch can
    // still be referred to in a later one.
    case SwitchToAmf3: return _newerForm.read();
    default: throw Error(QStringLiteral("A message holds a value of unknown kind %1").arg(marker));
    }
}

template <class Add>
void Amf0Reader::readEntries(Add add)
{
    while (true) {
        const QString key = _bytes.text();
        // An empty key alone does not end the entries: 00 00 09 does, while 00 00 05 is a null
        // under an empty name. That is why the marker is only peeked at and left for read().
        if (key.isEmpty() && _bytes.peek() == ObjectEnd) {
            _bytes.skip(1);
            return;
        }
        add(key, read());
    }
}

Value Amf0Reader::readRecord()
{
    // The place is taken before the entries are read, so an outer record gets a lower number than
    // the records inside it.
    return _references.add([this] {
        Value record = Value::record();
        readEntries([&](const QString& key, const Value& value) { record.set(key, value); });
        return record;
    });
}

Value Amf0Reader::readAssociativeList()
{
    return _references.add([this] {
        AssociativeList list;
        readEntries([&](const QString& key, const Value& value) { list.add(key, value); });
        // Counts the places, holes included: the single key "50000" makes a list of 50001 places,
        // though read() has counted one value.
        _bytes.countValues(list.size());
        return list.finish();
    });
}

Value Amf0Reader::readList()
{
    return _references.add([this] {
        Value list = Value::list();
        // The length reserves nothing. If it is too large, read() throws once the bytes run out.
        for (auto left = _bytes.number<std::uint32_t>(); left > 0; --left)
            list.append(read());
        return list;
    });
}

}  // namespace aulivo
