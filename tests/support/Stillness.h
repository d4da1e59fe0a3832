#pragma once

#include <map>

namespace aulivo::testing {

/// Whether anything still moves in this process: events, threads, bytes between its sockets, programs that it has
/// started. What is only planned for later doesn't count.
class Stillness {
public:
    Stillness() = default;
    ~Stillness();
    Stillness(const Stillness&) = delete;
    Stillness& operator=(const Stillness&) = delete;

    /// Handles the events that have come. True once there are none, and all else is still.
    [[nodiscard]] bool settle();

private:
    [[nodiscard]] bool doOtherThreadsSleep();
    void findThreads();
    void closeThreads();

    std::map<int, int> _threads;  // the files that tell what they do
};

}  // namespace aulivo::testing
