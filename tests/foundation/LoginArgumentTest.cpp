/*
 * Checks what the client tells the center and the whiteboard when it logs in. createWith() gets
 * little more than the name and takes the rest from the own user and LiveDefine, so logIn() has to
 * fill both first.
 */
#include <gtest/gtest.h>

#include "data/settings/LiveDefine.h"
#include "foundation/join/LiveLoginArgument.h"
#include "foundation/join/LiveWhiteboardLoginArgument.h"
#include "foundation/users/MyUserData.h"
#include "runtime/encoding/Json.h"

namespace aulivo {
namespace {

// Feeds one parsed result to both, as their values are combined in the login.
void logIn(const char* settings)
{
    const Value result = json::parse(settings);
    MyUserData::getInstance()->initData(result);
    LiveDefine::createWithObject(result);
}

TEST(LiveLoginArgument, tellsTheCenterAboutUserSeminarAndStreams)
{
    logIn(R"({"publishId": "me", "isAudience": "1", "isObserver": "1", "seminarId": "7_rehearsal", "recordOption": 1,
              "fmleOption": 1, "additionalBufferTime": 2, "defaultBufferTime": 0.1,
              "relayServers": [{"type": 2, "address": "relay.test"}],
              "akamaiConfig": {"lowBitrateStreamName": "low", "highBitrateStreamName": "high",
                               "transcoderStreamName": ["t"], "akamaiPublishPassword": "secret"}})");
    const Value login = LiveLoginArgument::createWith("Ann", false, "MOBILE_AUDIENCE");
    EXPECT_EQ(login["userName"].toText(), u"Ann"_s);
    EXPECT_EQ(login["applicationMode"].toText(), u"MOBILE_AUDIENCE"_s);
    EXPECT_EQ(login["publishID"].toText(), u"me"_s);
    EXPECT_TRUE(login["isObserver"].truth());
    // recordOption is 1, but the seminar id marks a rehearsal, and that wins.
    EXPECT_FALSE(login["isAutoRec"].truth()) << "a rehearsal";
    // A single relay server of type 2 serves as primary and secondary alike.
    EXPECT_EQ(login["primaryCDNType"], Value(2));
    EXPECT_EQ(login["secondaryCDNType"], Value(2));
    EXPECT_DOUBLE_EQ(login["relaySamplingDuration"].toNumber(), 15.3);
    EXPECT_EQ(json::write(login["akamaiChairmanFMLEStreamNames"]), uR"(["low","high"])"_s);
    EXPECT_EQ(json::write(login["transcoderStreamNames"]), uR"(["t"])"_s);
    // The count makes a key that is added or lost show up even if no line above reads it.
    EXPECT_EQ(login.size(), 38);
    // The settings contain the password for publishing; it must not travel with the login.
    EXPECT_FALSE(json::write(login).contains(u"secret"));
}

TEST(LiveLoginArgument, leavesOutWhatTheSeminarHasNot)
{
    logIn(R"({"akamaiConfig": {"lowBitrateStreamName": "low"}})");
    const Value login = LiveLoginArgument::createWith("Ann");
    // These keys are absent, not null. One stream name of the two is not enough for the list.
    for (const char* key : {"applicationMode", "akamaiChairmanFMLEStreamNames", "transcoderStreamNames"})
        EXPECT_FALSE(login.has(QString::fromLatin1(key))) << key;
    EXPECT_TRUE(login["mcuList"].isNothing());
}

TEST(LiveWhiteboardLoginArgument, namesTheModeThatFitsTheRole)
{
    // isAudience is missing and counts as audience, hence AUDIENCE_OPTION_USER. With "0" it
    // becomes AUDIENCE_OPTION_MODE, and a mode given by the caller comes before both.
    logIn(R"({"seminarId": "7", "publicKey": "k", "isObserver": "1"})");
    EXPECT_EQ(json::write(LiveWhiteboardLoginArgument::createWith("Ann")),
              uR"({"appMode":"AUDIENCE_OPTION_USER","seminarId":"7","publicKey":"k","userName":"Ann"})"_s);
    logIn(R"({"isAudience": "0"})");
    EXPECT_EQ(LiveWhiteboardLoginArgument::createWith("Ann")["appMode"].toText(), u"AUDIENCE_OPTION_MODE"_s);
    EXPECT_EQ(LiveWhiteboardLoginArgument::createWith("Ann", "MOBILE")["appMode"].toText(), u"MOBILE"_s);
}

}  // namespace
}  // namespace aulivo
