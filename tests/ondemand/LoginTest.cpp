/*
 * Checks what the login actions make of the gateway's settings: which ones they turn down, how the
 * caller's own values override them and that a stopped login says nothing. Outcomes are read from
 * the login's events, accepted settings from the OndemandDefine and DocumentDefine singletons. The
 * last test needs no server, as it fills the singleton itself.
 */
#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/join/LoginDocumentAction.h"
#include "ondemand/join/OndemandLoginArgument.h"
#include "runtime/encoding/Json.h"

namespace aulivo {
namespace {

class LoginTest : public PlayedRecordingTest {
protected:
    /// "didComplete", or why not.
    QString outcomeOf(const Value& more, const Value& override = {})
    {
        // Has to happen before run(), which is when the gateway is asked.
        for (const auto& [key, value] : more.entries())
            service.settings().set(key, value);
        QString outcome;
        const auto login = make<LoginOndemandAction>();
        login->addEventListener({LoginOndemandEvent::DID_COMPLETE, LoginOndemandEvent::DID_ERROR},
                                [&](LoginOndemandEvent& event) {
                                    // The reason is appended as a number, sign included, so
                                    // "didError" with -22 reads "didError-22"; a reason of 0 adds
                                    // nothing.
                                    outcome = event.type() + (event.reason() ? QString::number(event.reason()) : u""_s);
                                });
        login->run(gateway(), override);
        EXPECT_TRUE(testing::waitFor([&] { return !outcome.isEmpty(); }));
        // Emptied again so that a bad value from one case, such as "error", doesn't decide the
        // next one in the same test.
        for (const auto& entry : more.entries())
            service.settings().set(entry.first, {});
        return outcome;
    }
};

TEST_F(LoginTest, takesOnlySettingsThatCanBeUsed)
{
    EXPECT_EQ(outcomeOf(Value::record({{"error", "1"}})), u"didError-22"_s);
    EXPECT_EQ(outcomeOf(Value::record({{"flvPath", nullptr}})), u"didError-23"_s);
    // Settings that were turned down must not become the global ones, where later code would find
    // them.
    EXPECT_FALSE(OndemandDefine::initialized());
    service.play("the gateway refuses getLogInfo with \"Closed\"");
    EXPECT_EQ(outcomeOf({}), u"didError-1"_s);
}

TEST_F(LoginTest, laysTheCallersOwnWordsOverTheSettings)
{
    EXPECT_EQ(outcomeOf({}, Value::record({{"tag", "mine"}, {"isHistory", 0}})), u"didComplete"_s);
    EXPECT_EQ(OndemandDefine::getInstance()->tag(), u"mine"_s);
    EXPECT_EQ(OndemandDefine::getInstance()->isHistory(), 0);

    // The document says 1 and the caller 0, so the 0 at the end can only come from the caller.
    service.library().addDocument(u"document"_s, Value::list(), Value::list(), Value::record({{"isHistory", 1}}));
    const auto login = make<LoginDocumentAction>();
    const testing::Heard outcome(*login, {LoginOndemandEvent::DID_COMPLETE, LoginOndemandEvent::DID_ERROR});
    login->run(gateway(u"document"_s), Value::record({{"isHistory", 0}}));
    ASSERT_TRUE(testing::waitFor([&] { return !outcome.isEmpty(); }));
    EXPECT_EQ(outcome.front(), LoginOndemandEvent::DID_COMPLETE);
    EXPECT_EQ(DocumentDefine::getInstance()->isHistory(), 0);
}

TEST_F(LoginTest, isSilentOnceItWasStopped)
{
    const auto login = make<LoginOndemandAction>();
    const testing::Heard outcome(*login, {LoginOndemandEvent::DID_COMPLETE, LoginOndemandEvent::DID_ERROR});
    login->run(gateway());
    // Called before the event loop has turned, so the answer is still to come and must be ignored
    // when it does.
    login->forceStop();
    testing::letPass(100);
    EXPECT_TRUE(outcome.isEmpty());
}

TEST(OndemandLoginArgument, tellsWhoWatchesWhat)
{
    OndemandDefine::createWithObject(json::parse(R"({"ondemandId": "o", "roomId": "r", "maxLimitPlayerLength": 5})"));
    OndemandDefine::getInstance()->playerVersion = u"1.2"_s;
    // Compared as text, so the order of the keys counts too. The tag wasn't given and is still
    // sent, as an empty string.
    EXPECT_EQ(
        json::write(OndemandLoginArgument::createWith("Ann")),
        uR"({"maxLimitPlayerLength":5,"meetingKey":"o","roomKey":"r","tag":"","playerVersion":"1.2","uid":"Ann"})"_s);
}

}  // namespace
}  // namespace aulivo
