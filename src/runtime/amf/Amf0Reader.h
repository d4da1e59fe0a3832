#pragma once

#include "runtime/amf/Amf3Reader.h"

namespace aulivo {

/// Reads the values of a message in the older form; parts of them may be in the newer one. Each may refer to what
/// stands in those before it.
class Amf0Reader {
public:
    explicit Amf0Reader(ByteReader& bytes) : _bytes(bytes) {}

    [[nodiscard]] Value read();

private:
    Value readRecord();
    Value readAssociativeList();
    Value readList();

    template <class Add>
    void readEntries(Add add);

    ByteReader& _bytes;
    References _references{_bytes};
    Amf3Reader _newerForm{_bytes};  // it has references of its own
};

}  // namespace aulivo
