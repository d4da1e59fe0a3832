#pragma once

#include <vector>

#include "runtime/amf/AmfVersion.h"
#include "runtime/amf/ByteReader.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// Reads values one after the other. Knows every published marker; an AMF0 text may switch to AMF3 for one value.
/// Throws Error on bytes that are no value, on lengths beyond the end and on too deep a nesting.
class AmfReader {
public:
    AmfReader(QByteArray bytes, AmfVersion version) : _bytes(std::move(bytes)), _version(version) {}

    [[nodiscard]] bool atEnd() const { return _bytes.left() == 0; }
    [[nodiscard]] qsizetype position() const { return _bytes.position(); }  ///< bytes read so far
    [[nodiscard]] Value read();
    [[nodiscard]] std::vector<Value> readAll();

private:
    ByteReader _bytes;
    AmfVersion _version;
};

}  // namespace aulivo
