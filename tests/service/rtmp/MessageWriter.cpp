/*
 * Encodes values as AMF0 or AMF3 and replaces lists, records and AMF3 texts that come again by
 * references to their first place. The tables of places outlive each write(), so later values can
 * refer to earlier ones. A reader must therefore get the bytes of one writer in order and count
 * places in the same way.
 */
#include "service/rtmp/MessageWriter.h"

#include "runtime/amf/AmfWriter.h"
#include "runtime/amf/appendAmf3Integer.h"
#include "runtime/amf/appendText.h"

namespace aulivo::service {
namespace {

QByteArray plain(const Value& value, AmfVersion version)
{
    AmfWriter writer(version);
    writer.write(value);
    return writer.bytes();
}

}  // namespace

// Goes by the address of the contents, not by equality, so the values must live as long as the
// table is used. For a list, a record and the same list again, the places are 0, 1 and then a
// reference to 0. Contents without an address can't be found again but still take a place.
std::optional<int> MessageWriter::Places::note(const Value& value)
{
    const void* content = value.isList() ? static_cast<const void*>(value.items().data()) : value.entries().data();
    if (const auto place = known.constFind(content); place != known.cend())
        return *place;
    if (content && next <= 0xFFFF)  // the older form has no room for higher ones
        known.insert(content, next);
    ++next;
    return std::nullopt;
}

QByteArray MessageWriter::write(const Value& value)
{
    if (_version == AmfVersion::Amf3 && (value.isList() || value.isRecord())) {
        // In AMF0, this marker switches to AMF3 for one value. Simple values do without it and
        // stay AMF0.
        _bytes += '\x11';
        writeAmf3(value);
    } else {
        writeAmf0(value);
    }
    return std::exchange(_bytes, {});
}

void MessageWriter::writeAmf0(const Value& value)
{
    if (!value.isList() && !value.isRecord()) {
        _bytes += plain(value, AmfVersion::Amf0);
    } else if (const auto place = _amf0Places.note(value)) {
        _bytes += '\x07';
        appendNumber(_bytes, static_cast<std::uint16_t>(*place));
    } else if (value.isList()) {
        _bytes += '\x0A';
        appendNumber(_bytes, static_cast<std::uint32_t>(value.size()));
        for (const Value& item : value.items())
            writeAmf0(item);
    } else {
        _bytes += '\x03';
        for (const auto& [key, entry] : value.entries()) {
            appendText(_bytes, key);
            writeAmf0(entry);
        }
        // An empty key and the end marker. The length is given because the text contains zeros.
        _bytes.append("\x00\x00\x09", 3);
    }
}

void MessageWriter::writeAmf3(const Value& value)
{
    if (value.isText()) {
        _bytes += '\x06';
        return writeAmf3Text(value.toText());
    }
    if (!value.isList() && !value.isRecord()) {
        _bytes += plain(value, AmfVersion::Amf3);
        // Relies on the order of Kind: what stands after Record takes a place.
        if (value.kind() > Value::Kind::Record)
            ++_amf3Places.next;  // dates and bytes have places, too
        return;
    }
    _bytes += value.isList() ? '\x09' : '\x0A';
    // The lowest bit tells a reference from contents: place 3 is written as 6, a list of 3 items
    // starts with 7.
    if (const auto place = _amf3Places.note(value))
        return appendAmf3Integer(_bytes, static_cast<std::uint32_t>(*place) << 1);
    if (value.isList()) {
        appendAmf3Integer(_bytes, static_cast<std::uint32_t>(value.size()) << 1 | 1);
        // The empty text ends the list's named entries, of which there are none.
        writeAmf3Text({});
        for (const Value& item : value.items())
            writeAmf3(item);
    } else {
        // A record with its traits inline, no fixed members and an empty class name; keys and
        // values follow until an empty key.
        _bytes.append("\x0B\x01", 2);
        for (const auto& [key, entry] : value.entries()) {
            writeAmf3Text(key);
            writeAmf3(entry);
        }
        writeAmf3Text({});
    }
}

void MessageWriter::writeAmf3Text(const QString& text)
{
    if (const auto known = _amf3Texts.constFind(text); known != _amf3Texts.cend())
        return appendAmf3Integer(_bytes, static_cast<std::uint32_t>(*known) << 1);
    // The empty text takes no place in AMF3 and is written as 1 each time. Counting it would shift
    // all later references.
    if (!text.isEmpty())
        _amf3Texts.insert(text, static_cast<int>(_amf3Texts.size()));
    const QByteArray utf8 = text.toUtf8();
    appendAmf3Integer(_bytes, static_cast<std::uint32_t>(utf8.size()) << 1 | 1);
    _bytes += utf8;
}

}  // namespace aulivo::service
