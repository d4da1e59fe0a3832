#pragma once

#include "runtime/amf/ByteReader.h"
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
    Value readReference();
    QString readText();

    template <class Read>
    Value remember(Read read);
    template <class Add>
    void readEntries(Add add);

    ByteReader& _bytes;
    std::vector<Value> _references;  // null while the value is being read: no value may hold itself
    int _depth = 0;
};

}  // namespace aulivo
