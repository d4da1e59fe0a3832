/*
 * Wraps a vector and addresses its elements by int positions. Removal answers a position out of
 * range with an empty optional, whereas the moving methods throw an Error. Both single-step moves
 * end in swap, and removal by value is a search followed by removal by position.
 */
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "core/XArrayIterator.h"
#include "runtime/object/Error.h"

namespace aulivo {

/// A list with removal by value, moves, and a walk that sees what changes under way. Nobody keeps one yet.
template <class T>
class XArray {
public:
    XArray() = default;
    static XArray toXArray(std::vector<T> elements)
    {
        XArray array;
        array._elements = std::move(elements);
        return array;
    }

    void push(T element) { _elements.push_back(std::move(element)); }
    [[nodiscard]] int length() const { return static_cast<int>(_elements.size()); }
    // Unlike the removing and moving methods, indexing checks nothing: the position must lie from
    // 0 to length() - 1.
    [[nodiscard]] const T& operator[](int position) const { return _elements[position]; }
    [[nodiscard]] T& operator[](int position) { return _elements[position]; }
    [[nodiscard]] auto begin() const { return _elements.begin(); }
    [[nodiscard]] auto end() const { return _elements.end(); }
    void clear() { _elements.clear(); }

    std::optional<T> deleteElement(int position)  ///< gives what it removed
    {
        if (position < 0 || position >= length())
            return std::nullopt;
        // The element is moved out first because erase closes the gap and would destroy it.
        T removed = std::move(_elements[position]);
        _elements.erase(_elements.begin() + position);
        return removed;
    }

    std::optional<T> deleteElementByData(const T& data)  ///< the first equal one
    {
        const auto position = getNumber(data);
        return position ? deleteElement(*position) : std::nullopt;
    }

    [[nodiscard]] std::optional<int> getNumber(const T& data) const
    {
        // Needs an equality operator on T, but only where this method or deleteElementByData is
        // used.
        const auto found = std::ranges::find(_elements, data);
        return found == _elements.end() ? std::nullopt : std::optional(static_cast<int>(found - _elements.begin()));
    }

    void swap(int one, int other)
    {
        // Checking the smaller against 0 and the larger against the length covers both positions.
        // Equal positions are allowed and change nothing.
        if (std::min(one, other) < 0 || std::max(one, other) >= length())
            refuse(QStringLiteral("swap( %1, %2 )").arg(one).arg(other));
        std::swap(_elements[one], _elements[other]);
    }

    void prev(int position)  ///< moves the element one place to the front
    {
        // swap would refuse a bad position too, but this check comes first so that the message
        // names the call the user made. The first element cannot move further forward, hence 1.
        if (position < 1 || position >= length())
            refuse(QStringLiteral("prev( %1 )").arg(position));
        swap(position, position - 1);
    }

    void next(int position)  ///< moves the element one place to the back
    {
        // The last element has no successor. In an empty list the limit is -1, so every position
        // is refused.
        if (position < 0 || position >= length() - 1)
            refuse(QStringLiteral("next( %1 )").arg(position));
        swap(position, position + 1);
    }

    // The iterator refers to this list's own vector, so it must not outlive the list.
    [[nodiscard]] XArrayIterator<T> iterator() { return XArrayIterator<T>(_elements); }

private:
    [[noreturn]] static void refuse(const QString& call)
    {
        throw Error(call + QStringLiteral(" - 引数はインデックスの範囲外です。"));
    }

    std::vector<T> _elements;
};

}  // namespace aulivo
