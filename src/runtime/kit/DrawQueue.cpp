#include "runtime/kit/DrawQueue.h"

#include "runtime/kit/Component.h"
#include "runtime/object/Singletons.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

std::shared_ptr<DrawQueue> queue()
{
    return Singletons::get<DrawQueue>([] { return std::make_shared<DrawQueue>(); });
}

}  // namespace

void DrawQueue::add(const std::shared_ptr<Component>& component)
{
    queue()->_waiting.push_back(component);
    // Planned each time, as a test that puts its own time in place drops what was planned before.
    Schedule::instance().onNextFrame([] { queue()->drawAll(); });
}

void DrawQueue::drawAll()
{
    // Drawing may lay out an owner, which sizes and so marks its children again. That settles within a few rounds.
    // Components that push each other to and fro for ever stay as they are after the last one.
    constexpr int rounds = 16;
    for (int round = 0; round < rounds && !_waiting.empty(); ++round) {
        for (const auto& waiting : std::exchange(_waiting, {})) {
            const auto component = waiting.lock();
            if (component && component->stage())
                UncaughtErrors::guard([&] { component->drawMarked(); });
        }
    }
    for (const auto& waiting : std::exchange(_waiting, {})) {
        if (const auto component = waiting.lock())
            component->_marks.clear();
    }
}

}  // namespace aulivo
