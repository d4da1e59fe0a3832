#pragma once

#include <functional>

namespace aulivo::testing {

/// While it lives, databases read and change their files only as the test allows: it is asked ahead of each time.
class FaultyDisk {
public:
    using Question = std::function<bool()>;

    explicit FaultyDisk(
        Question mayChange, Question mayRead = [] { return true; }, Question mayOpenToWrite = [] { return true; },
        Question mayGrow = [] { return true; });
    ~FaultyDisk();
    FaultyDisk(const FaultyDisk&) = delete;
    FaultyDisk& operator=(const FaultyDisk&) = delete;
};

}  // namespace aulivo::testing
