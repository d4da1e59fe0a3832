/*
 * Keeps the list of resets that ends the singletons, each entry known by the address of its slot
 * and run in reverse order of entry.
 */
#include "runtime/object/Singletons.h"

#include <vector>

namespace aulivo {
namespace {

struct Reset {
    const void* slot;
    std::function<void()> run;
};

std::vector<Reset>& resets()
{
    static std::vector<Reset> all;
    return all;
}

}  // namespace

void Singletons::onClear(const void* slot, std::function<void()> reset)
{
    resets().push_back({slot, std::move(reset)});
}

void Singletons::notOnClear(const void* slot)
{
    std::erase_if(resets(), [slot](const Reset& reset) { return reset.slot == slot; });
}

void Singletons::clear()
{
    // A reset may destroy an object whose destructor adds or removes entries. Hence each is taken
    // off the list before it runs, and the end is looked up anew; entries added meanwhile are run
    // as well.
    while (!resets().empty()) {
        const auto reset = std::move(resets().back());
        resets().pop_back();
        reset.run();
    }
}

}  // namespace aulivo
