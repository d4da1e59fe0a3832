#pragma once

#include <vector>

#include "runtime/amf/Amf0Reader.h"
#include "runtime/amf/AmfVersion.h"

namespace aulivo {

/// Reads the values of a message one after the other. Knows every published marker; AMF0 may switch to AMF3 for a
/// value. Throws Error on bytes that are no value, on lengths beyond the end and on too deep a nesting.
class AmfReader {
public:
    AmfReader(QByteArray bytes, AmfVersion version) : _bytes(std::move(bytes)), _version(version) {}
    AmfReader(const AmfReader&) = delete;
    AmfReader& operator=(const AmfReader&) = delete;

    [[nodiscard]] bool atEnd() const { return _bytes.left() == 0; }
    [[nodiscard]] qsizetype position() const { return _bytes.position(); }  ///< bytes read so far
    [[nodiscard]] Value read();
    [[nodiscard]] std::vector<Value> readAll();

private:
    ByteReader _bytes;
    AmfVersion _version;
    Amf0Reader _amf0{_bytes};
    Amf3Reader _amf3{_bytes};
};

}  // namespace aulivo
