/*
 * Walks a guest through the screen of the network check by taps, the back key and invocations from
 * outside, and looks at what is visible then. The usual path is openFromMenu(), chooseSettings()
 * where the settings matter, and start(). The measurement belongs to the shared CheckerCore, which
 * tests ask for its settings and its state. Where only the outcome matters, finish() sends made-up
 * ranks through the core's final event, so no measurement has to run to its end. The requests at
 * the guest's web server tell which server was asked.
 */
#include "checker/CheckerScreen.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QUrl>

#include "app/AmfUtil.h"
#include "app/MobileLanguageManager.h"
#include "checker/CheckerCore.h"
#include "checker/CheckerCoreEvent.h"
#include "mobile/controls.h"
#include "runtime/kit/Picker.h"
#include "runtime/platform/Browser.h"
#include "screens/MainMenuScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZLabel.h"
#include "walk/Guest.h"

namespace aulivo {
namespace {

using testing::Client;
using testing::findVisible;
using testing::letPass;
using testing::waitFor;

class CheckerScreenTest : public ::testing::Test {
protected:
    // The opener is global and the one of the mail test refers to local variables, so it must not
    // outlive the test.
    ~CheckerScreenTest() override { browser::setOpener({}); }

    void openFromMenu()
    {
        // Phones have a button of their own for the check in the menu.
        user.tap(Client::isPhone() ? SkinConst::MenuCheckButtonSpSkin() : SkinConst::MenuCheckButtonSkin());
        Client::await("the check", [this] { return user.isAt<CheckerScreen>(); });
    }
    /// By the wheels for bandwidth, both buffers and duration.
    void chooseSettings(const std::vector<int>& indices)
    {
        user.tap(*label("LABEL_ADVANCED_CHECK_BUTTON"_text));
        Client::await("the wheels", [] { return findVisible<Picker>(Client::shown()) != nullptr; });
        findVisible<Picker>(Client::shown())->setSelectedIndices(indices);
        // The choice is made before the resize, so it has to pass from the old wheels to the new
        // ones.
        user.resize({450, 700});  // makes new wheels where there is less room
        user.pressBack();
        Client::await("the start", [] { return label("LABEL_ADVANCED_CHECK_BUTTON"_text) != nullptr; });
    }
    void start()
    {
        user.tap(SkinConst::StartButtonSkin());
        // The tap asks the server for the settings of the check first, so the measurement begins a
        // while after it.
        Client::await("the measurement", [] { return CheckerCore::getInstance()->isMeasuring(); });
    }
    // Sends the event with which the core reports the end of all tests, so the screen shows these
    // ranks as if they had been measured.
    void finish(int rtmpRank, int httpRank, int downSpeedRank, int streamRank)
    {
        const auto result = make<CheckerResultData>();
        result->rtmpRank = rtmpRank;
        result->httpRank = httpRank;
        result->downSpeedRank = downSpeedRank;
        result->streamRank = streamRank;
        CheckerCore::getInstance()->dispatchEvent(
            make<CheckerCoreEvent>(CheckerCoreEvent::DID_FINISH_ALL_TEST, 1, 0, result));
    }

    // Finds a visible label whose whole text is equal, not one that merely contains it. Null means
    // that there is none, which the callers use as their condition.
    [[nodiscard]] static std::shared_ptr<QZLabel> label(const QString& text)
    {
        return findVisible<QZLabel>(Client::shown(), [&](const QZLabel& label) { return label.text() == text; });
    }
    // Looks the text up in the current language, so the tests do not depend on the wording.
    [[nodiscard]] static std::shared_ptr<QZLabel> label(Text text)
    {
        return label(MobileLanguageManager::getValue(text));
    }
    /// Whom the client asked for the settings of the check, in turn.
    [[nodiscard]] QStringList askedServers()
    {
        QStringList servers;
        for (const auto& request : user.seminar.server().web().requests()) {
            // Other requests of the client go to the same web server and are left out by their
            // path. The host header tells the servers apart, as all names end up there.
            if (request.path == AmfUtil::AMF_PATH_CHECKER)
                servers.append(QString::fromUtf8(request.headers["host"]));
        }
        return servers;
    }

    testing::Guest user;
};

// The server of an invitation holds until its check is left. Afterwards, and for an invocation
// that names no server, the one entered last is asked again.
TEST_F(CheckerScreenTest, anInvocationFixesTheServerForItsOwnCheckAlone)
{
    AmfUtil::setLastInputAMFUrl("http://mine.test/");
    // Every request fails from here on. That is enough, because the test is about who is asked and
    // which error is shown, not about a measurement.
    user.seminar.server().web().disturb = [](const auto&, auto& response) {
        response = service::HttpResponse::error(503, "Closed");
    };
    user.Client::open("quazel-seminar2://checkerinfo?amfUrl=http://invited.test");
    Client::await("the check", [this] { return user.isAt<CheckerScreen>(); });
    user.tap(SkinConst::StartButtonSkin());
    EXPECT_TRUE(waitFor([] { return label("ERROR_OF_LOGIN_FAILURE"_text) != nullptr; }));
    // Whoever was invited cannot change the server, so the button for the settings is missing,
    // even after the error.
    EXPECT_FALSE(user.shows(SkinConst::SettingButtonSkin()));
    // The first step back closes the error and returns to the start, the second one leaves the
    // check for the menu.
    user.pressBack();
    Client::await("the start", [this] { return user.shows(SkinConst::StartButtonSkin()); });
    user.pressBack();
    Client::await("the menu", [this] { return user.isAt<MainMenuScreen>(); });

    openFromMenu();
    EXPECT_TRUE(user.shows(SkinConst::SettingButtonSkin()));
    user.tap(SkinConst::StartButtonSkin());
    EXPECT_TRUE(waitFor([] { return label("ERROR_OF_MOBILE_URL"_text) != nullptr; }));
    EXPECT_TRUE(user.shows(SkinConst::SettingButtonSkin()));

    user.Client::open("quazel-seminar2://checkerinfo");
    // The screen of the check is open already, so isAt() would be true at once. The start button
    // only returns when the invocation has taken the error away.
    Client::await("the check", [this] { return user.shows(SkinConst::StartButtonSkin()); });
    EXPECT_TRUE(user.shows(SkinConst::SettingButtonSkin()));
    user.tap(SkinConst::StartButtonSkin());
    EXPECT_TRUE(waitFor([] { return label("ERROR_OF_MOBILE_URL"_text) != nullptr; }));
    EXPECT_EQ(askedServers(), QStringList({"invited.test", "mine.test", "mine.test"}));
}

// The indices are positions on the wheels: 3 is 1024 for the bandwidth, 47 is 5.0 for the live
// buffer, 1 is 0.4 for the ondemand buffer and 0 is one minute, kept as 60'000 ms.
TEST_F(CheckerScreenTest, startsWithWhatWasChosenBefore)
{
    openFromMenu();
    chooseSettings({3, 47, 1, 0});
    start();
    const auto core = CheckerCore::getInstance();
    EXPECT_EQ(core->checkBandwidth(), 1024);
    EXPECT_EQ(core->checkLiveBuffer(), 5.0);
    EXPECT_EQ(core->checkOndemandBuffer(), 0.4);
    EXPECT_EQ(core->checkMsecDuration(), 60'000);
}

TEST_F(CheckerScreenTest, endsTheCheckWhenItIsLeft)
{
    openFromMenu();
    start();
    user.pressBack();
    // Gives a wrong reaction to the back key the chance to happen before the state is looked at.
    letPass(0);
    EXPECT_TRUE(CheckerCore::getInstance()->isMeasuring()) << "nobody loses a check by a slip of the finger";
    user.tap(SkinConst::MenuButtonSkin());
    // Leaving by the menu button asks first, and the answer 0 agrees to it.
    user.answer(0);
    Client::await("the menu", [this] { return user.isAt<MainMenuScreen>(); });
    EXPECT_TRUE(waitFor([] { return !CheckerCore::getInstance()->isMeasuring(); }));
}

TEST_F(CheckerScreenTest, canBeStoppedAfterTwoMinutesOfStreaming)
{
    user.seminar.networkCheck().set("flvPath", Value::list());  // it takes its time without streams, too
    openFromMenu();
    // The last index has to stand for more than two minutes, or the check would be over before the
    // button could appear.
    chooseSettings({3, 47, 1, 2});
    start();
    bool isStreaming = false;
    CheckerCore::getInstance()->addEventListener(CheckerCoreEvent::WILL_START_STREAMING_TEST,
                                                 [&] { isStreaming = true; });
    ASSERT_TRUE(waitFor([&] { return isStreaming; }, 100'000));
    // The two minutes count from the begin of the stability test, not of the whole check: nothing
    // at 119 s, the button at 120 s.
    letPass(119'000);
    EXPECT_FALSE(user.shows(SkinConst::InterruptionButtonSkin()));
    letPass(1'000);
    EXPECT_TRUE(user.shows(SkinConst::InterruptionButtonSkin()));
    user.tap(SkinConst::InterruptionButtonSkin());
    // Stopping still leads to a result, unlike leaving the screen.
    EXPECT_TRUE(user.shows(SkinConst::ResultButtonSkin()));
}

TEST_F(CheckerScreenTest, advisesByWhatWasFound)
{
    openFromMenu();
    start();
    // The ranks differ so that the advice has to be put together from several parts.
    finish(3, 1, 2, 3);
    QStringList advice;
    for (const Text text :
         {"LABEL_DESC_TOTAL_GOOD_CHECKER"_text, "LABEL_DESC_VPC_OK_CHECKER"_text, "LABEL_DESC_HTTP_NG_CHECKER"_text,
          "LABEL_DESC_NG_CHECKER"_text, "LABEL_SUGGEST_UNRECEIVE_CHECKER"_text})
        advice.append(MobileLanguageManager::getValue(text));
    // All five texts stand in a single label with blank lines between them, so a missing text or
    // another order fails here.
    EXPECT_TRUE(label(advice.join(u"\n\n"_s)));
}

TEST_F(CheckerScreenTest, mailsTheReport)
{
    // Has characters that mean something in an address themselves. Left as they are, & or # would
    // end the body early, and %20 would turn into a space when the mail is opened.
    AmfUtil::setLastInputAMFUrl("http://mine.test/a&b#c%20?=é");
    QString opened;
    bool isTaken = true;
    browser::setOpener([&](const QString& address) {
        opened = address;
        return isTaken;
    });
    openFromMenu();
    start();
    finish(4, 4, 4, 4);
    user.tap(SkinConst::ResultButtonSkin());
    user.tap(SkinConst::MailButtonSkin());
    // Spaces have to be %20 and line ends %0D%0A, as a mailto address demands.
    ASSERT_TRUE(opened.startsWith(u"mailto:?body=Check%20Settings%0D%0A---"_s)) << opened.toStdString();
    // Takes everything after the first "=". Later ones would belong to the text, so they are kept.
    const QString body = QUrl::fromPercentEncoding(opened.section(u'=', 1).toUtf8());
    EXPECT_TRUE(body.contains(u"\r\nServer URL --- http://mine.test/a&b#c%20?=é\r\n"_s)) << body.toStdString();

    // An opener that returns false stands for a device on which no application takes the address.
    isTaken = false;
    user.tap(SkinConst::MailButtonSkin());
    const QString notice = MobileLanguageManager::getValue("NOTICE_NO_MAIL_APP"_text);
    EXPECT_TRUE(waitFor([&] {
        // The notice is searched on the whole stage, not just in the screen shown, and as any text
        // field.
        return findVisible<TextField>(*user.stage, [&](const TextField& text) { return text.text() == notice; }) !=
               nullptr;
    }));
}

}  // namespace
}  // namespace aulivo
