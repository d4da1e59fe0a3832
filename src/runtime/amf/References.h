#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "runtime/amf/ByteReader.h"
#include "runtime/object/Error.h"
#include "runtime/value/Value.h"
#include "runtime/value/limits.h"

namespace aulivo {

/// The values of a message that it may refer to later. What it refers to counts as if it stood there again: a few lists
/// that refer to each other would else hold more than there is memory, or nest deeper than anybody can follow.
class References {
public:
    explicit References(ByteReader& bytes) : _bytes(bytes) {}

    /// Takes the next place for the value that `read` makes.
    template <class Read>
    Value add(Read read)
    {
        const int outside = _depth++;
        const int deepestBefore = std::exchange(_deepest, 0);
        reach(_depth);
        const std::size_t place = _known.size();
        _known.emplace_back();
        const qsizetype countBefore = _bytes.valueCount();
        Value value = read();
        _known[place] = {value, _bytes.valueCount() - countBefore, _deepest - outside};
        _depth = outside;
        reach(deepestBefore);
        return value;
    }

    [[nodiscard]] Value find(std::size_t place)
    {
        if (place >= _known.size())
            throw Error(QStringLiteral("A message refers to a value that it does not hold"));
        _bytes.countValues(_known[place].size);
        reach(_depth + _known[place].levels);
        return _known[place].value;
    }

private:
    struct Known {
        Value value = nullptr;  // while it is being read: no value may hold itself
        qsizetype size = 0;     // with everything in it
        int levels = 0;         // that it is nested
    };

    void reach(int depth)
    {
        if (depth > limits::depth)
            throw Error(QStringLiteral("A message is nested too deeply"));
        _deepest = std::max(_deepest, depth);
    }

    ByteReader& _bytes;
    std::vector<Known> _known;
    int _depth = 0;
    int _deepest = 0;  // within the value that is being read
};

}  // namespace aulivo
