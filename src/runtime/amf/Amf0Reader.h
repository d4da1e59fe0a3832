#pragma once

#include "runtime/amf/References.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// Reads one value in the older form; parts of it may be in the newer one.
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
};

}  // namespace aulivo
