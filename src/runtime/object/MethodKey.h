/*
 * Makes method pointers of unrelated types comparable by keeping each one's type and raw bytes.
 */
#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <type_traits>
#include <typeinfo>

namespace aulivo {

/// Tells one method from another, whatever their classes and arguments.
class MethodKey {
public:
    MethodKey() = default;

    template <class Method>
        requires std::is_member_function_pointer_v<Method>
    explicit MethodKey(Method method) : _type(&typeid(Method))
    {
        static_assert(sizeof(Method) <= sizeof(_bytes));
        // Bytes beyond a shorter pointer stay zero from the initializer, so the defaulted
        // comparison never reads leftovers.
        std::memcpy(_bytes.data(), &method, sizeof(Method));
    }

    explicit operator bool() const { return _type; }
    friend bool operator==(const MethodKey&, const MethodKey&) = default;

private:
    // Null in a key without a method. Two such keys are equal, so Callback checks for a method
    // before it compares.
    const std::type_info* _type = nullptr;
    std::array<std::byte, 2 * sizeof(void*)> _bytes{};
};

}  // namespace aulivo
