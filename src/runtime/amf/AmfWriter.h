#pragma once

#include <QByteArray>
#include <QHash>

#include "runtime/value/Value.h"

namespace aulivo {

enum class AmfVersion { Amf0 = 0, Amf3 = 3 };

/// Writes values one after the other in one of the two binary forms. Records go out as anonymous objects,
/// lists as strict arrays; what the form cannot hold goes out as null.
class AmfWriter {
public:
    explicit AmfWriter(AmfVersion version);

    void write(const Value& value);
    [[nodiscard]] const QByteArray& bytes() const { return _bytes; }

private:
    AmfVersion _version;
    QByteArray _bytes;
    QHash<QString, int> _texts;  // AMF3 writes a text once and refers to it later
};

}  // namespace aulivo
