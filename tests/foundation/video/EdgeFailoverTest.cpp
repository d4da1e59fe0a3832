/*
 * Checks when a stream that was refreshed but stays silent leads to one more refresh. Each case
 * tells the failover of a refresh, lets two waits pass with optional events before or between
 * them, and counts the refresh events heard.
 */
#include "foundation/video/EdgeFailover.h"

#include <gtest/gtest.h>

#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(EdgeFailoverTest, refreshesOnceMoreWhenTheServiceNamesNoOtherEdge)
{
    enum class Full { Never, InTime, Late };
    struct Case {
        const char* description;
        bool isWatched;
        Full full;
        bool isAnswered;
        std::uint32_t role;
        bool refreshes;
    };
    // The first row is the only one that refreshes; each later row changes a single condition from
    // it, which shows that this condition alone is enough to prevent the refresh.
    const Case cases[] = {
        {"nothing came", true, Full::Never, false, UserData::ROLE_AUDIENCE, true},
        {"the stream came back", true, Full::InTime, false, UserData::ROLE_AUDIENCE, false},
        {"it came while the service was asked", true, Full::Late, false, UserData::ROLE_AUDIENCE, false},
        {"the stream has ended", false, Full::Never, false, UserData::ROLE_AUDIENCE, false},
        {"another edge was named", true, Full::Never, true, UserData::ROLE_AUDIENCE, false},
        {"the speaker judges alone", true, Full::Never, false, UserData::ROLE_SPEAKER, false},
    };
    const auto core = LiveCore::getInstance();
    LiveRoomDataManager::getInstance()->publishing.set(true);
    for (const Case& c : cases) {
        MyUserData::getInstance()->role.set(c.role);
        const auto failover = make<EdgeFailover>(core, [&](const QString&) { return c.isWatched; });
        const testing::Heard heard(*failover, {EdgeFailover::EFO_NO_RESPONSE_FROM_FMS_START_REFRESH});
        failover->didRefreshed("anna", 2);
        if (c.full == Full::InTime)
            failover->bufferFull("anna");
        // The first wait carries the failover past its wait for the stream, the second past its
        // wait for another edge. A late full buffer or a named edge arrives between the two and
        // must still stop the refresh.
        letPass(5000);
        if (c.isAnswered)
            core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_RECEIVED_NEW_EDGE_IP));
        if (c.full == Full::Late)
            failover->bufferFull("anna");
        letPass(5000);
        EXPECT_EQ(heard.size(), c.refreshes ? 1 : 0) << c.description;
        // The core is shared by all cases, so this failover is ended before the next case
        // dispatches on it.
        failover->destroy();
    }
}

}  // namespace
}  // namespace aulivo
