#pragma once

#include <QByteArray>

#include "runtime/amf/AmfVersion.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// Writes values one after the other. Records go out as anonymous objects, lists as strict arrays; what the form cannot
/// hold, and what lies too deep, goes out as null. Nothing refers to what was written before: readers differ in where
/// they begin to count.
class AmfWriter {
public:
    explicit AmfWriter(AmfVersion version) : _version(version) {}

    void write(const Value& value);
    [[nodiscard]] const QByteArray& bytes() const { return _bytes; }

private:
    void writeAmf0(const Value& value, int depth);
    void writeAmf3(const Value& value, int depth);
    void writeAmf3Text(const QString& text);

    AmfVersion _version;
    QByteArray _bytes;
};

}  // namespace aulivo
