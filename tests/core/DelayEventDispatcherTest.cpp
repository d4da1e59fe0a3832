/*
 * Checks when DelayEventDispatcher hands out the events it holds: at the end of their delay, on a
 * release of all or of one type, when too many are held, or when another event has to follow them.
 * The fixture's listener appends the text of each event to heard, so that string shows both what
 * came and in which order. A last test covers EventListenerStore.
 */
#include "core/DelayEventDispatcher.h"

#include <gtest/gtest.h>

#include "core/EventListenerStore.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class DelayEventDispatcherTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        dispatcher->addEventListener("event", [this](const Event& event) { heard += event.value().toText(); });
    }

    void hold(const char* name, double delay, int type = 0)
    {
        dispatcher->dispatchDelayEvent(make<Event>("event", name), [delay] { return delay; }, type);
    }

    std::shared_ptr<DelayEventDispatcher> dispatcher = make<DelayEventDispatcher>();
    QString heard;
};

TEST_F(DelayEventDispatcherTest, deliversWhenTheDelayEnds)
{
    hold("a", 3000);
    hold("b", 1000);
    // Without a delay the event is delivered inside the call, before any time passes.
    hold("now", 0);
    EXPECT_EQ(heard, u"now"_s);
    letPass(2999);
    EXPECT_EQ(heard, u"nowb"_s);
    letPass(1);
    EXPECT_EQ(heard, u"nowba"_s);
}

TEST_F(DelayEventDispatcherTest, releasesInTheOrderOfHoldingAndOnlyOnce)
{
    hold("a", 3000);
    hold("b", 1000, 2);
    hold("c", 2000);
    // The second listener releases everything while "b" is still being delivered: "a" and "c"
    // follow in the order they were held, and their delays bring nothing more later.
    dispatcher->addEventListener("event", [this] { dispatcher->dispatchAllEvent(); });
    dispatcher->dispatchSelectedTypeEvent(2);
    EXPECT_EQ(heard, u"bac"_s);
    letPass(5000);
    EXPECT_EQ(heard, u"bac"_s);
}

TEST_F(DelayEventDispatcherTest, keepsWhatIsHeldDuringARelease)
{
    hold("a", 1000);
    const EventHandler holdMore = [this] { hold("later", 500); };
    dispatcher->addEventListener("event", holdMore);
    dispatcher->dispatchAllEvent();
    // Without this, delivering "later" would hold yet another event.
    dispatcher->removeEventListener("event", holdMore);
    EXPECT_EQ(heard, u"a"_s);
    letPass(500);
    EXPECT_EQ(heard, u"alater"_s);
}

TEST_F(DelayEventDispatcherTest, holdsNoEndlessList)
{
    for (int i = 0; i < 10'000; ++i)
        hold(i == 0 ? "first" : ".", 60'000);
    EXPECT_TRUE(heard.startsWith(u"first"_s));
    // All texts together have 5 + 9999 = 10,004 letters, so at most 1004 events may still be held
    // here.
    EXPECT_GE(heard.size(), 9000) << "the oldest make room";
    letPass(60'000);
    EXPECT_EQ(heard.size(), 10'004) << "and none is lost";
}

/// Events that share a letter keep their order.
struct Orderly final : DelayEventDispatcher {
    [[nodiscard]] bool hasToFollow(const Event& later, const Event& earlier) const override
    {
        const QString letters = earlier.value().toText();
        return std::ranges::any_of(later.value().toText(), [&](QChar letter) { return letters.contains(letter); });
    }
};

TEST_F(DelayEventDispatcherTest, hurriesWhatALaterEventHasToFollow)
{
    for (const double delay : {1000, 0}) {
        dispatcher = make<Orderly>();
        // The new dispatcher has no listener yet.
        SetUp();
        hold("a", 3000);
        hold("x", 3000);
        hold("ab", 3000);
        // "b" has to follow "ab", and "ab" has to follow "a", so all three come out when "b" is
        // due: "a", "ab", "b". "x" shares no letter and waits for its own end.
        hold("b", delay);
        letPass(delay);
        EXPECT_EQ(std::exchange(heard, {}), u"aabb"_s);
        letPass(3000);
        EXPECT_EQ(std::exchange(heard, {}), u"x"_s);
    }
    hold("a", 3000);
    hold("x", 3000);
    // Releasing type 2 also brings out the earlier "a" of type 0, but not "x".
    hold("a", 3000, 2);
    dispatcher->dispatchSelectedTypeEvent(2);
    EXPECT_EQ(heard, u"aa"_s);
}

TEST(EventListenerStore, removesWithTheFlagsItAddedWith)
{
    const auto source = make<EventSource>();
    EventListenerStore store;
    // The two differ only in the flag, so both go only if the store hands back the flag each was
    // added with.
    store.addEventListener(source, "x", [] {}, true);
    store.addEventListener(source, "x", [] {});
    store.removeAllEventListener();
    EXPECT_FALSE(source->hasEventListener("x"));
}

}  // namespace
}  // namespace aulivo
