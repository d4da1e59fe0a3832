/*
 * Checks how the relay in use follows from the login settings, from switching between primary and
 * secondary, and from a custom relay. It also covers the edges a server recommends or deprecates,
 * which reach the configuration through the current session. The configuration is a shared
 * instance that each logIn() derives anew, and choice() condenses its state into one line for
 * comparison.
 */
#include "net/relay/LiveRelayConfiguration.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "data/PropertyChangeEvent.h"
#include "data/settings/LiveDefine.h"
#include "runtime/time/Random.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

// The type is written as text, so the tests also cover its conversion to a number. For example,
// relay(1, "own") has the address own.test and the application own.
Value relay(int type, const QString& name)
{
    return Value::record({{"type", QString::number(type)}, {"address", name + u".test"_s}, {"applicationName", name}});
}

class LiveRelayConfigurationTest : public ::testing::Test {
protected:
    void logIn(const std::vector<Value>& relays, std::vector<Value::Entry> more = {})
    {
        more.emplace_back("relayServers", Value::list(relays));
        LiveDefine::createWithObject(Value::record(std::move(more)));
    }

    /// In use, primary and secondary kind; address and application.
    static QString choice()
    {
        const auto relay = LiveRelayConfiguration::getInstance();
        return u"%1 %2 %3 %4/%5"_s.arg(relay->cdnType())
            .arg(relay->primaryCdnType())
            .arg(relay->secondaryCdnType())
            .arg(relay->seminarRelayAddress(), relay->seminarRelayApplicationName());
    }

    std::shared_ptr<testing::ScriptedSession> session = make<testing::ScriptedSession>();
};

TEST_F(LiveRelayConfigurationTest, derivesTheRelayFromTheSettings)
{
    const auto configuration = LiveRelayConfiguration::getInstance();
    EXPECT_EQ(choice(), u"0 0 0 /"_s) << "before the first login";

    logIn({relay(1, "own")});
    // A single relay fills both places, so the kind in use is 1 whichever side is selected.
    EXPECT_FALSE(configuration->usePrimary());
    EXPECT_TRUE(configuration->notAvailableSecondary());
    EXPECT_EQ(choice(), u"1 1 1 own.test/own"_s);
    configuration->setUsePrimary(false);
    EXPECT_EQ(choice(), u"1 1 1 own.test/own"_s);

    logIn({relay(1, "own"), relay(3, "cdn")}, {{"quazelCdnAddressList", Value::list({"192.0.2.1"})},
                                               {"quazelCdnApplicationName", "edge"},
                                               {"customRelayApplicationName", "custom"}});
    // With two relays the first is primary and the second secondary. While kind 3 is in use,
    // address and application are empty, although the settings name both for it.
    EXPECT_EQ(choice(), u"3 1 3 /"_s);
    configuration->setUsePrimary(true);
    EXPECT_TRUE(configuration->usePrimary());
    // The address comes from the relay entry, but quazelCdnApplicationName replaces its
    // application "own" with "edge".
    EXPECT_EQ(choice(), u"1 1 3 own.test/edge"_s);
    configuration->setCustomRelay("mine.test");
    // A custom relay takes the primary place as kind 4 and leaves the secondary alone; reset()
    // brings the relay from the settings back.
    EXPECT_EQ(choice(), u"4 4 3 mine.test/custom"_s);
    LiveRelayConfiguration::reset();
    EXPECT_EQ(choice(), u"1 1 3 own.test/edge"_s);
}

TEST_F(LiveRelayConfigurationTest, announcesEachSwitch)
{
    logIn({relay(1, "own"), relay(2, "other")});
    const auto configuration = LiveRelayConfiguration::getInstance();
    testing::Heard heard;
    heard.listenTo<PropertyChangeEvent>(
        *configuration, {LiveRelayConfiguration::WILL_SWITCH_CDN, LiveRelayConfiguration::DID_SWITCH_CDN},
        [&](const PropertyChangeEvent& event) {
            // Reading cdnType() inside the listener shows when the change takes effect: the first
            // event still sees 1, the second already sees 2.
            return u"%1 to %2 at %3"_s.arg(event.type(), event.newValue().toText()).arg(configuration->cdnType());
        });
    configuration->setUsePrimary(true);
    EXPECT_TRUE(heard.isEmpty());
    configuration->setUsePrimary(false);
    EXPECT_EQ(heard, QStringList({"willSwitchCdn to false at 1", "didSwitchCdn to false at 2"}));
}

TEST_F(LiveRelayConfigurationTest, choosesAmongTheEdgesThatTheServerRecommends)
{
    LiveSession::setCurrent(session);
    const auto configuration = LiveRelayConfiguration::getInstance();
    EXPECT_FALSE(configuration->isDeprecated("192.0.2.9"));
    EXPECT_FALSE(configuration->chooseRecommendedEdge(1));

    const auto pair = [](const char* ip, const Value& kind) { return Value::list({ip, kind}); };
    // Kinds arrive as numbers or as text, and "3" has to match a search for 3.
    session->trouble = LiveCdnTroubleInfo::create(Value::record(
        {{"deprecated", Value::list({pair("192.0.2.9", 3)})},
         {"recommend", Value::list({pair("192.0.2.1", 1), pair("192.0.2.2", "3"), pair("192.0.2.3", 1)})}}));
    EXPECT_TRUE(configuration->isDeprecated("192.0.2.9"));
    random::setSource([] { return 0.99; });
    EXPECT_EQ(configuration->chooseRecommendedEdge(1)->ip, u"192.0.2.3"_s);
    EXPECT_EQ(configuration->chooseRecommendedEdge(3)->ip, u"192.0.2.2"_s);
    EXPECT_FALSE(configuration->chooseRecommendedEdge(2));
    session->blackList = {"192.0.2.3"};
    EXPECT_EQ(configuration->chooseRecommendedEdge(1)->ip, u"192.0.2.1"_s);
    session->blackList = {"192.0.2.1", "192.0.2.2", "192.0.2.3"};
    EXPECT_EQ(configuration->chooseRecommendedEdge(1)->ip, u"192.0.2.3"_s) << "better a bad edge than none";
    // The source is shared by the whole process, so it is reset here to keep the fixed draw out of
    // later tests.
    random::setSource({});
}

TEST(LiveCdnTroubleInfoTest, readsWhatTheServerSends)
{
    EXPECT_FALSE(LiveCdnTroubleInfo::create({}));
    // Malformed parts are tolerated: text in place of a list counts as no edges, and an entry
    // without a kind gets kind 0.
    const auto info = LiveCdnTroubleInfo::create(Value::record(
        {{"deprecated", "none"}, {"recommend", Value::list({Value::list({"192.0.2.1"})})}, {"replyRetryFailure", 1}}));
    EXPECT_TRUE(info->deprecatedEdges.empty());
    EXPECT_EQ(info->recommendEdges, LiveCdnTroubleInfo::Edges({{"192.0.2.1", 0}}));
    EXPECT_TRUE(info->hasTrouble());
    EXPECT_TRUE(info->replyRetryFailure());
    const auto copy = info->clone();
    // Without recommended edges the reply flag no longer counts, though it was sent as 1. The
    // original keeps its edge, so the clone has a list of its own.
    copy->recommendEdges.clear();
    EXPECT_FALSE(copy->replyRetryFailure());
    EXPECT_FALSE(copy->hasTrouble());
    EXPECT_EQ(info->recommendEdges.size(), 1);
}

}  // namespace
}  // namespace aulivo
