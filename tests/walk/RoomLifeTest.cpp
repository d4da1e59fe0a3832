/*
 * Leaves a room by the back key and then has the seminar end, to check that the finish screen
 * stays for three more seconds and no question comes up.
 */
#include <gtest/gtest.h>

#include "screens/LiveFinishScreen.h"
#include "support/waitFor.h"
#include "walk/Client.h"

namespace aulivo::testing {
namespace {

TEST(RoomLife, theFirstWayOutCounts)
{
    Client client;
    client.play("Anna presents");
    client.enterRoom();
    client.pressBack();
    client.answer();
    client.play("the seminar ends");
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    letPass(3000);
    EXPECT_TRUE(client.isAt<LiveFinishScreen>());
    EXPECT_FALSE(Client::asks());
}

}  // namespace
}  // namespace aulivo::testing
