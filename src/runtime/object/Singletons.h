#pragma once

#include <functional>
#include <memory>

namespace aulivo {

/// Process-wide objects, made by their first user. They end with `clear`, newest first:
/// at the end of the process, while Qt still stands, and between tests.
class Singletons {
public:
    /// The present instance of T; `create` makes it when there is none.
    template <class T, class Create>
    static std::shared_ptr<T> get(Create&& create)
    {
        auto& instance = slot<T>();
        if (!instance) {
            // Held apart first: creating T may ask for T's neighbours, which may ask for T.
            auto created = std::forward<Create>(create)();
            if (instance)
                return instance;
            instance = std::move(created);
            onClear(&instance, [] { slot<T>().reset(); });
        }
        return instance;
    }

    /// Forgets T's instance if it still is this one: an old object's end must not take a newer one along.
    template <class T>
    static void forget(const T* instance)
    {
        if (slot<T>().get() != instance)
            return;
        notOnClear(&slot<T>());
        slot<T>().reset();
    }

    template <class T>
    static bool exists()
    {
        return slot<T>() != nullptr;
    }

    static void clear();

    /// Only T's present instance stays: between two clients of one test, whose time goes on.
    template <class T>
    static void clearAllBut()
    {
        notOnClear(&slot<T>());
        clear();
        onClear(&slot<T>(), [] { slot<T>().reset(); });
    }

private:
    template <class T>
    static std::shared_ptr<T>& slot()
    {
        static std::shared_ptr<T> instance;
        return instance;
    }

    static void onClear(const void* slot, std::function<void()> reset);
    static void notOnClear(const void* slot);
};

}  // namespace aulivo
