/*
 * Opens the settings window, types into it, logs in and out, and closes it in several ways, then
 * reads the stored server address or the login state. Section 0 holds the server field and section
 * 1 the account. What was typed as the server is taken over when the window closes or when the
 * other section unfolds, so each test does one of these before it looks at the stored address.
 */
#include <gtest/gtest.h>

#include <QKeyEvent>

#include "account/login/QidAuthManager.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/login/QidDefine.h"
#include "account/settings/QidAccountListCellRenderer.h"
#include "account/settings/SettingsContent.h"
#include "app/AmfUtil.h"
#include "mobile/controls.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/platform/Browser.h"
#include "screens/KeyEnterScreen.h"
#include "screens/MainMenuScreen.h"
#include "skins/SkinConst.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "ui/QZTextInput.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

class SettingsTest : public ::testing::Test {
protected:
    // The opener outlives a test, and the one set below refers to a local list. Taking it back
    // here also covers a test that an ASSERT ends early.
    ~SettingsTest() override { browser::setOpener({}); }

    // Casting the pointer gives null for any other content, where casting the reference would
    // throw.
    [[nodiscard]] static bool isOpen() { return dynamic_cast<const SettingsContent*>(&Client::shown()); }

    Guest client;
};

TEST_F(SettingsTest, keepTheServerAsItWasTypedButForBlanksAroundIt)
{
    // Read before anything is typed: the address that blank input has to lead back to.
    const QString usual = AmfUtil::lastInputAMFUrl();
    // Only the blanks go. The final slash stays, and no scheme is put in front where none was
    // typed.
    const std::pair<QString, QString> servers[] = {{" seminar.example/ ", "seminar.example/"},
                                                   {"https://seminar.example/", "https://seminar.example/"}};
    for (const auto& [typed, server] : servers) {
        client.openSettings(0);
        client.type(typed);
        client.tap(SkinConst::CloseButtonSkin());
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(AmfUtil::lastInputAMFUrl(), server);
    }
    for (const char* none : {"", " "}) {
        // Another address is stored first, so that a return to the usual one can be told from a
        // value that was merely left alone.
        AmfUtil::setLastInputAMFUrl("https://seminar.example/");
        client.openSettings(0);
        client.type(none);
        // Here it is the unfolding of the other section that takes the text over, as the address
        // is checked before the window closes.
        client.openSettings(1);
        EXPECT_EQ(AmfUtil::lastInputAMFUrl(), usual) << "stands in for none";
        client.tap(SkinConst::CloseButtonSkin());
    }
}

TEST_F(SettingsTest, closeOnceTheKeyboardOnTheScreenIsDown)
{
    client.openSettings(0);
    client.type("https://seminar.example");
    client.stage->keyboardRaised({0, 500, 700, 500});
    letPass(300);  // until there is room for it
    const Heard heard(*client.stage, {FocusEvent::keyboardDeactivate});
    // Set while the keyboard is up, so the address stored at the end shows that the latest text
    // was taken and not the one typed before.
    findVisible<QZTextInput>(Client::shown())->setText("https://seminar.example/more");
    const auto button = findSkin(Client::shown(), SkinConst::CloseButtonSkin());
    // Press and release lie near opposite corners of the button. The second point is worked out
    // after the press, so it is on the button even if that has moved with the keyboard.
    client.stage->pointerPressed(button->toStage({1, 1}));
    client.stage->pointerReleased(button->toStage({button->width() - 1, button->height() - 1}));  // the finger slides
    // The keyboard must go down exactly once, and the same tap must still close the window.
    EXPECT_EQ(heard.size(), 1);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(AmfUtil::lastInputAMFUrl(), "https://seminar.example/more");
}

TEST_F(SettingsTest, takeNoKeysIntoAFieldThatIsFolded)
{
    client.openSettings(0);
    client.type("https://seminar.example");
    client.openSettings(1);
    // The event goes straight to the stage. If the folded field still took keys, the address would
    // end in "examplen".
    QKeyEvent typedOn(QEvent::KeyPress, Qt::Key_N, Qt::NoModifier, "n");
    client.stage->inputGiven(typedOn);
    client.tap(SkinConst::CloseButtonSkin());
    EXPECT_EQ(AmfUtil::lastInputAMFUrl(), "https://seminar.example");
}

TEST_F(SettingsTest, leaveTheScreenFreeThatTheBackKeyLeadsTo)
{
    // Both ways out of the menu are tried. Each time the settings are opened over the next screen
    // and left by the back key.
    for (const SkinClassSet& button : {Client::checkButton(), Client::keyButton()}) {
        client.tap(button);
        Client::await("the next screen", [&] { return !client.isAt<MainMenuScreen>(); });
        client.openSettings(0);
        client.pressBack();
        Client::await("the menu", [&] { return client.isAt<MainMenuScreen>(); });
    }
    // After two rounds of going back, the menu must still respond and lead on.
    client.tap(Client::keyButton());
    EXPECT_TRUE(waitFor([&] { return client.isAt<KeyEnterScreen>(); }));
}

TEST_F(SettingsTest, letTheUserInAndOut)
{
    QStringList opened;
    // The comma operator records the address and then makes true the result of the opener.
    browser::setOpener([&](const QString& address) { return opened.append(address), true; });
    client.openSettings(1);
    client.tap(*Client::findText("Forgot your password?"));
    EXPECT_EQ(opened.size(), 1);

    client.login(service::knownAccounts().back());
    client.openSettings(1);
    const auto row = findVisible<QidAccountListCellRenderer>(
        Client::shown(), [](const auto& row) { return row.data()["contractId"].toText() == u"c21"; });
    ASSERT_TRUE(row);
    client.tap(*row);
    EXPECT_EQ(QidDefine::getInstance()->selectedContractId(), "c21");

    client.tap(*Client::findText("Log out"));
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    const auto id = findVisible<QZTextInput>(Client::shown());
    ASSERT_TRUE(id);
    // Logging out leaves the ID in its field, so that only the password has to be typed again.
    EXPECT_EQ(id->text(), service::knownAccounts().back().id);

    client.type("nora", 0);
    client.type("tea", 1);
    letPass(400);  // later than an answer to the tap into the field could be
    client.pressKey(KeyEvent::Enter);
    // The field is kept beyond the Enter, so that text can still be put into it while the login is
    // running.
    const auto typedInto = std::dynamic_pointer_cast<TextField>(client.stage->focus());
    ASSERT_TRUE(typedInto);
    typedInto->setText("tea");  // keys still reach it while the login runs
    Client::await("the login", [] { return QidAuthManager::getInstance()->isLogined(); });
    const auto logout = Client::findText("Log out");
    // The finger comes down where "Log out" has only just appeared. A tap meant for the button
    // that lay there before mustn't log the user out again.
    const QPointF place = logout->toStage(logout->bounds().center());
    client.stage->pointerPressed(place);
    client.stage->pointerReleased(place);
    ASSERT_TRUE(QidAuthManager::getInstance()->isLogined()) << "\"Log in\" lay there when the finger set out";
    client.pressKey(KeyEvent::Enter);  // again, for the password
    client.tap(*Client::findText("Log out"));
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    // With the fields back in view, neither a refusal nor the password set during the login may
    // turn up.
    EXPECT_FALSE(Client::findText("The ID or password is incorrect."));
    EXPECT_FALSE(findVisible<QZTextInput>(Client::shown(), [](const auto& input) { return input.text() == u"tea"; }));
    client.tap(SkinConst::CloseButtonSkin());
    // The manager is a single instance that outlives the window, so a listener still on it would
    // show that the window hasn't let go.
    EXPECT_FALSE(QidAuthManager::getInstance()->hasEventListener(QidAuthManagerEvent::REJECT_AUTH));
}

}  // namespace
}  // namespace aulivo::testing
