#pragma once

#include <vector>

namespace aulivo {

/// Walks a list in its present state: elements added or removed under way count.
template <class T>
class XArrayIterator {
public:
    explicit XArrayIterator(std::vector<T>& elements) : _elements(elements) {}

    [[nodiscard]] bool hasNext() const { return _position < _elements.size(); }
    T next() { return _elements[_position++]; }
    [[nodiscard]] bool hasPrevious() const { return _position > 0; }
    T previous() { return _elements[--_position]; }
    /// The element last passed.
    void remove() { _elements.erase(_elements.begin() + static_cast<std::ptrdiff_t>(--_position)); }

private:
    std::vector<T>& _elements;
    std::size_t _position = 0;
};

}  // namespace aulivo
