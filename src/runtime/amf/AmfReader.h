#pragma once

#include <QByteArray>
#include <vector>

#include "runtime/amf/AmfWriter.h"

namespace aulivo {

/// Reads values one after the other. Knows every published marker; an AMF0 text may switch to AMF3 for one value.
/// Throws Error on bytes that are no value, on lengths beyond the end and on too deep a nesting.
class AmfReader {
public:
    AmfReader(QByteArray bytes, AmfVersion version);

    [[nodiscard]] bool atEnd() const;
    [[nodiscard]] qsizetype position() const { return _position; }  ///< bytes read so far
    [[nodiscard]] Value read();
    [[nodiscard]] std::vector<Value> readAll();

private:
    QByteArray _bytes;
    qsizetype _position = 0;
    AmfVersion _version;
};

}  // namespace aulivo
