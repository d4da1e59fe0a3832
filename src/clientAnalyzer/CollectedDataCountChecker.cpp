/*
 * Keeps a running count of pooled samples beside a threshold and dispatches an event when the
 * count changes sides. Each change of count or threshold ends in check(), which compares the new
 * side with the remembered one.
 */
#include "clientAnalyzer/CollectedDataCountChecker.h"

#include "clientAnalyzer/ClientAnalyzerDataPoolEvent.h"
#include "clientAnalyzer/ClientAnalyzerEventDispatcher.h"
#include "runtime/object/Singletons.h"

namespace aulivo::CollectedDataCountChecker {
namespace {

struct State {
    int threshold = 0;
    int count = 0;
    bool isOver = false;
};

State& state()
{
    return *Singletons::get<State>([] { return std::make_shared<State>(); });
}

void check()
{
    State& now = state();
    // Reaching the threshold already counts as over. With a threshold of 100, going from 99 to 100
    // tells OVER, 101 tells nothing more, and a return to 99 tells UNDER.
    if (now.threshold <= 0 || now.isOver == (now.count >= now.threshold))
        return;
    now.isOver = !now.isOver;  // first: listeners may add samples of their own
    ClientAnalyzerEventDispatcher::getInstance()->dispatchEvent(make<ClientAnalyzerDataPoolEvent>(
        now.isOver ? ClientAnalyzerDataPoolEvent::OVER_DATA_COUNT : ClientAnalyzerDataPoolEvent::UNDER_DATA_COUNT,
        now.count));
}

}  // namespace

void setDataCountThreshold(int threshold)
{
    state().threshold = threshold;
    check();
}

void add(int count)
{
    state().count += count;
    check();
}

void subtract(int count)
{
    add(-count);
}

void subtractAll()
{
    subtract(state().count);
}

}  // namespace aulivo::CollectedDataCountChecker
