#pragma once

#include <QStringList>

#include "runtime/amf/References.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// Reads the values of a message in the newer form. Each may refer to what stands in those before it.
class Amf3Reader {
public:
    explicit Amf3Reader(ByteReader& bytes) : _bytes(bytes) {}

    [[nodiscard]] Value read();

private:
    struct Traits {
        QString className;
        bool external = false;
        bool dynamic = false;
        QStringList members;
    };

    std::uint32_t readInteger();
    QString readText();
    Value readArray(std::uint32_t count);
    Value readObject(std::uint32_t header);
    Traits readTraits(std::uint32_t header);
    Value readDictionary(std::uint32_t count);
    template <class ReadItem>
    Value readVector(std::uint32_t count, ReadItem readItem);

    /// A value that may be referred to: the earlier one, or the one that `read` makes of the header.
    template <class Read>
    Value referable(Read read);

    ByteReader& _bytes;
    std::vector<QString> _texts;
    References _references{_bytes};
    std::vector<Traits> _traits;
};

}  // namespace aulivo
