/*
 * Checks how an event source calls its listeners: in which order, how often, and what happens when
 * they come, go, fail or die during a dispatch. Handlers are plain functions or are tied to an
 * owner, whose end or stopListening() silences them. The tests collect calls in strings or
 * counters, so that order and number show in one comparison.
 */
#include "runtime/event/EventSource.h"

#include <gtest/gtest.h>

#include "runtime/object/UncaughtErrors.h"

namespace aulivo {
namespace {

// One method takes the event and notes its type, the other takes nothing and notes a dot; the
// source has to accept both forms.
class Listener : public Object {
public:
    void hear(const Event& event) { heard += event.type(); }
    void hearNothing() { heard += u'.'; }
    QString heard;
};

// Differs from Event by its class alone, which is what handlers are picked by.
class SpecialEvent : public Event {
public:
    using Event::Event;
};

TEST(EventSource, callsByPriorityThenInOrderAndOncePerHandler)
{
    const auto source = make<EventSource>();
    QString order;
    source->addEventListener("x", [&] { order += u'a'; });
    // Priority 1 puts b ahead of a and c, which keep the order they were added in.
    source->addEventListener("x", [&] { order += u'b'; }, false, 1);
    source->addEventListener("x", [&] { order += u'c'; });
    const auto listener = make<Listener>();
    source->addEventListener("x", {listener.get(), &Listener::hear});
    // The same method of the same object counts as one handler, so it hears once and a single
    // removal is enough.
    source->addEventListener("x", {listener.get(), &Listener::hear});
    source->dispatchEvent("x");
    EXPECT_EQ(order, u"bac"_s);
    EXPECT_EQ(listener->heard, u"x"_s);

    source->removeEventListener("x", {listener.get(), &Listener::hear});
    source->dispatchEvent("x");
    EXPECT_EQ(listener->heard, u"x"_s);
}

TEST(EventSource, isFollowedFromNowOnAndAtEachOfItsEvents)
{
    const auto source = make<EventSource>();
    const auto listener = make<Listener>();
    // follow() calls the handler once at the start; x and y add a call each and z none, which
    // makes three dots.
    source->follow({"x", "y"}, listener.get(), &Listener::hearNothing);
    EXPECT_EQ(listener->heard, u"."_s);
    for (const char* type : {"x", "y", "z"})
        source->dispatchEvent(type);
    EXPECT_EQ(listener->heard, u"..."_s);
}

TEST(EventSource, walksACopyOfItsListeners)
{
    const auto source = make<EventSource>();
    QString heard;
    // Both handlers have names because removal has to be given the same handler again.
    const EventHandler later = [&] { heard += u'l'; };
    const EventHandler removed = [&] { heard += u'r'; };
    source->addEventListener("x", [&] {
        source->removeEventListener("x", removed);
        source->addEventListener("x", later);
    });
    source->addEventListener("x", removed);
    // A running dispatch keeps to the listeners it began with: the removed one still hears this
    // event, the added one only the next.
    source->dispatchEvent("x");
    EXPECT_EQ(heard, u"r"_s);
    source->dispatchEvent("x");
    EXPECT_EQ(heard, u"rl"_s);
}

TEST(EventSource, survivesDeathAndErrorsOfItsListeners)
{
    auto source = make<EventSource>();
    auto dead = make<Listener>();
    source->addEventListener("x", {dead.get(), &Listener::hearNothing});
    // The source doesn't keep an owner alive, and a handler whose owner is gone no longer counts
    // as a listener.
    dead.reset();
    EXPECT_FALSE(source->hasEventListener("x"));

    QString report;
    UncaughtErrors::setHook([&](const std::exception& error) { report = error.what(); });
    bool reached = false;
    source->addEventListener("x", [] { throw std::runtime_error("broken"); });
    source->addEventListener("x", [&] {
        reached = true;
        // Drops the test's own reference in the middle of the dispatch, which must still come to
        // its end. This listener is reached although the one before it threw.
        source.reset();
    });
    source->dispatchEvent("x");
    // The hook refers to a local variable, so it has to go before the test ends.
    UncaughtErrors::setHook({});
    EXPECT_EQ(report, u"broken"_s);
    EXPECT_TRUE(reached);
}

TEST(EventSource, isNotHeardByWhoHasStoppedListening)
{
    const auto source = make<EventSource>();
    const auto timer = make<EventSource>();
    const auto listener = make<Object>();
    int heard = 0;
    // Unlike a removed handler, an owner that stops listening misses even the event under way.
    source->addEventListener("news", [&] { listener->stopListening(); });
    source->addEventListener("news", {listener.get(), [&] { ++heard; }});
    timer->addEventListener("timer", {listener.get(), [&] { ++heard; }});
    source->dispatchEvent("news");
    timer->dispatchEvent("timer");
    EXPECT_EQ(heard, 0) << "nothing, of whatever it listened to, and at once";
    EXPECT_FALSE(timer->hasEventListener("timer"));

    timer->addEventListener("timer", {listener.get(), [&] { ++heard; }});
    timer->dispatchEvent("timer");
    EXPECT_EQ(heard, 1) << "it may begin anew";
}

TEST(EventSource, handsOnCopiesAndOnlyTheExpectedClass)
{
    const auto first = make<EventSource>();
    const auto second = make<EventSource>();
    std::shared_ptr<EventSource> target;
    // The event passed on must name the second source as its target and keep its value, 7.
    first->addEventListener("x", [&](Event& event) { second->dispatchEvent(share(&event)); });
    second->addEventListener("x", [&](const Event& event) {
        target = event.target();
        EXPECT_EQ(event.value().toNumber(), 7);
    });
    bool special = false;
    second->addEventListener("x", [&](const SpecialEvent&) { special = true; });
    first->dispatchEvent("x", 7);
    EXPECT_EQ(target, second);
    EXPECT_FALSE(special);
    second->dispatchEvent(make<SpecialEvent>("x", 7));
    EXPECT_TRUE(special);
}

}  // namespace
}  // namespace aulivo
