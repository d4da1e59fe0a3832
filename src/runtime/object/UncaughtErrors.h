#pragma once

#include <exception>
#include <functional>

namespace aulivo {

/// The one place where errors end that no handler caught. The process goes on.
/// Every boundary to a library (socket, timer, codec, device, widget event) runs its handlers through `guard`:
/// an exception must not unwind through foreign frames.
class UncaughtErrors {
public:
    using Hook = std::function<void(const std::exception&)>;

    static void setHook(Hook hook);  ///< none: back to the debug output
    static void report(const std::exception_ptr& error) noexcept;

    template <class Function>
    static void guard(Function&& function) noexcept
    {
        try {
            function();
        } catch (...) {
            report(std::current_exception());
        }
    }
};

}  // namespace aulivo
