/*
 * Tests which multicast messages reach listeners and which of them become news for the models.
 * Records go straight into onMulticast, and the tests count what is then dispatched, by the
 * listener itself or by LiveRemoteEventDispatcher behind it. All of this works on shared
 * instances, so what a message does depends on the pid and role set just before.
 */
#include "foundation/messages/LiveCommunicationStreamListener.h"

#include <gtest/gtest.h>

#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"

namespace aulivo {
namespace {

TEST(LiveCommunicationStreamListener, leavesOutWhatIsMeantForOthers)
{
    struct Case {
        Value to;
        const char* from;
        std::vector<std::uint32_t> readers;
    };
    const std::vector<std::uint32_t> everybody = {256, 272, 288, 512, 528};
    // A missing, zero or unknown receiver such as 9 reaches every role, and number and text count
    // alike. With 1 the sender decides: "me" doesn't hear its own message, while one from ann
    // arrives.
    const Case cases[] = {
        {{}, "me", everybody}, {"0", "me", everybody},     {"1", "me", {}},  {1, "ann", everybody},
        {"1", "", everybody},  {2, "ann", {528}},          {"3", "", {512}}, {"4", "", {512, 528}},
        {"9", "", everybody},  {"5", "", {256, 272, 288}},
    };
    const auto listener = LiveCommunicationStreamListener::getInstance();
    const auto me = MyUserData::getInstance();
    me->pid = u"me"_s;
    int heard = 0;
    listener->addEventListener("onNotice", [&] { ++heard; });
    for (const Case& test : cases) {
        std::vector<std::uint32_t> readers;
        for (const std::uint32_t role : everybody) {
            me->role.set(role);
            heard = 0;
            listener->onMulticast(Value::record({{"method", "onNotice"}, {"to", test.to}, {"from", test.from}}));
            if (heard)
                readers.push_back(role);
        }
        EXPECT_EQ(readers, test.readers) << test.to.toText().toStdString() << " from " << test.from;
    }
}

TEST(LiveCommunicationStreamListener, tellsModelsOnlyWhatIsBroadcast)
{
    int exits = 0;
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::COERCION_EXIT, [&] { ++exits; });
    dispatcher->addEventListener(RemoteEvent::END_SEMINAR, [&] { ++exits; });
    const auto send = [](const Value& message) {
        LiveCommunicationStreamListener::getInstance()->onMulticast(message);
    };
    send(Value::record({{"method", "coercionExit"}}));
    send(Value::record({{"result", 1}}));
    send({});
    EXPECT_EQ(exits, 0);

    // The variable keeps the destroyed instance alive for the second destroy and the late message,
    // while send fetches the instance anew and so reaches the successor.
    const auto old = LiveCommunicationStreamListener::getInstance();
    old->destroy();
    old->destroy();
    old->onMulticast(Value::record({{"method", "endSeminar"}}));
    EXPECT_EQ(exits, 0) << "a destroyed one";
    send(Value::record({{"method", "endSeminar"}}));
    EXPECT_EQ(exits, 1) << "its successor";
}

}  // namespace
}  // namespace aulivo
