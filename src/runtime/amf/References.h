#pragma once

#include <vector>

#include "runtime/amf/ByteReader.h"
#include "runtime/object/Error.h"
#include "runtime/value/Value.h"
#include "runtime/value/limits.h"

namespace aulivo {

/// The values of a message that it may refer to later. What it refers to counts as if it stood there again: a few lists
/// that refer to each other would else hold more than there is memory.
class References {
public:
    explicit References(ByteReader& bytes) : _bytes(bytes) {}

    /// Takes the next place for the value that `read` makes.
    template <class Read>
    Value add(Read read)
    {
        if (++_depth > limits::depth)
            throw Error(QStringLiteral("A message is nested too deeply"));
        const std::size_t place = _known.size();
        _known.emplace_back();
        const qsizetype countBefore = _bytes.valueCount();
        Value value = read();
        _known[place] = {value, _bytes.valueCount() - countBefore};
        --_depth;
        return value;
    }

    [[nodiscard]] Value find(std::size_t place) const
    {
        if (place >= _known.size())
            throw Error(QStringLiteral("A message refers to a value that it does not hold"));
        _bytes.countValues(_known[place].size);
        return _known[place].value;
    }

private:
    struct Known {
        Value value = nullptr;  // while it is being read: no value may hold itself
        qsizetype size = 0;     // with everything in it
    };

    ByteReader& _bytes;
    std::vector<Known> _known;
    int _depth = 0;
};

}  // namespace aulivo
