#include "runtime/object/Singletons.h"

#include <vector>

namespace aulivo {
namespace {

std::vector<std::function<void()>>& resets()
{
    static std::vector<std::function<void()>> all;
    return all;
}

}  // namespace

void Singletons::onClear(std::function<void()> reset)
{
    resets().push_back(std::move(reset));
}

void Singletons::clear()
{
    while (!resets().empty()) {
        const auto reset = std::move(resets().back());
        resets().pop_back();
        reset();
    }
}

}  // namespace aulivo
