/*
 * Brings text into the client's fields by keys, by a keyboard on the screen, from the clipboard
 * and by composing words, and checks what a field takes, when it is submitted and what Enter,
 * Escape and Tab do meanwhile. The helpers at the top hand their events straight to the stage;
 * composed words and the Escape tests go through a StageWindow on that stage. Text goes to
 * whatever has the focus, so a test taps or focuses a field first, mostly after a pause for the
 * screen to settle.
 */
#include <gtest/gtest.h>

#include <QClipboard>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>

#include "components/questionnaires/FormEnqueteTextArea.h"
#include "mobile/controls.h"
#include "runtime/display/StageWindow.h"
#include "runtime/encoding/Digest.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "screens/EnterPasswordContent.h"
#include "screens/KeyEnterScreen.h"
#include "screens/LiveScreen.h"
#include "screens/MainMenuScreen.h"
#include "screens/NameInputScreen.h"
#include "skins/SkinConst.h"
#include "support/inputMethod.h"
#include "support/waitFor.h"
#include "ui/QZTextInput.h"
#include "walk/Viewer.h"

namespace aulivo::testing {
namespace {

// The stage hears of the key first, and the event with the text follows only if keyPressed returns
// true. The release is sent in either case, so that no key stays down for the next call.
void press(const Client& client, int key, Qt::KeyboardModifiers modifiers = {}, const QString& text = {})
{
    QKeyEvent pressed(QEvent::KeyPress, key, modifiers, text);
    if (client.stage->keyPressed(key))
        client.stage->inputGiven(pressed);
    client.stage->keyReleased(key);
}

// Three ways to bring a text to where the caret is

void typeKeys(const Client& client, const QString& text)
{
    // Qt's codes for Latin letters are those of the capitals: "w" goes out as Qt::Key_W, with "w"
    // as its text.
    for (const QChar letter : text)
        press(client, letter.toUpper().unicode(), {}, letter);
}

/// As a keyboard on the screen does, which presses no keys.
void handOver(const Client& client, const QString& text)
{
    QInputMethodEvent typed;
    typed.setCommitString(text);
    // The whole text arrives in one commit, without any composition before it.
    client.stage->inputGiven(typed);
}

// Control and V carry no text of their own here, so whatever reaches the field comes from the
// clipboard.
void paste(const Client& client, const QString& text)
{
    QGuiApplication::clipboard()->setText(text);
    press(client, Qt::Key_V, Qt::ControlModifier);
}

// Looked up anew at each call, because the screen may have changed since the last one. Null where
// no input is visible.
std::shared_ptr<QZTextInput> field()
{
    return findVisible<QZTextInput>(Client::shown());
}

// The address of the test's own gateway goes into the settings first, and closing the window has
// it taken over before the key screen opens.
void openKeyEntry(Guest& client)
{
    client.openSettings(0);
    client.type(client.seminar.gateway().address());
    client.closeWindows();
    client.tap(Client::keyButton());
    Client::await("the field", [&] { return client.isAt<KeyEnterScreen>(); });
    letPass(600);
}

class PasswordWindow : public ::testing::Test {
protected:
    void open(const QString& content)
    {
        client.openContent(content);
        Client::await("the window", isOpen);
        letPass(600);
    }

    void tapField() const
    {
        client.tap(*field());
        letPass(500);
    }

    // Types nothing itself: the wrong password must already stand in the field.
    void enterWrongOne() const
    {
        client.pressKey(KeyEvent::Enter);
        Client::await("the refusal", isRefused);
    }

    // More than a question, as it presses Enter. Call it once, after the password has been typed;
    // it is true as soon as the window has gone.
    [[nodiscard]] bool isLetIn() const
    {
        client.pressKey(KeyEvent::Enter);
        return waitFor([] { return !isOpen(); });
    }

    [[nodiscard]] static bool isOpen() { return dynamic_cast<const EnterPasswordContent*>(&Client::shown()); }
    [[nodiscard]] static bool isRefused() { return Client::findText("PASSWORD_INVALID"_text) != nullptr; }

    // A Viewer rather than a Guest, because its library holds the recording "guarded" with the
    // password "open".
    Viewer client;
};

TEST_F(PasswordWindow, takesTheNextOneInPlaceOfTheRefusedOne)
{
    // The seminar is given its password as a SHA-1 hash, the document below as plain text in its
    // record.
    client.seminar.settings().set("passwordHash", digest::sha1("open"));
    client.seminar.library().addDocument(u"guarded-document"_s, nullptr, nullptr,
                                         Value::record({{"password", "open"}}));
    for (const QString& content : {u""_s, u"guarded"_s, u"guarded-document"_s}) {
        open(content);
        // Three wrong entries in a row, one for each way of typing. The field must read "wrong"
        // each time and not "wrongwrong", and the refusal must be gone once the new text is in.
        for (const auto bring : {typeKeys, handOver, paste}) {
            tapField();
            bring(client, u"wrong"_s);
            EXPECT_EQ(field()->text(), u"wrong"_s) << qPrintable(content);
            EXPECT_FALSE(isRefused()) << qPrintable(content);
            enterWrongOne();
        }
        tapField();
        typeKeys(client, u"open"_s);
        EXPECT_TRUE(isLetIn()) << qPrintable(content);
    }
}

TEST_F(PasswordWindow, takesItAlsoFromWhoTapsTheFieldAgainAndAgain)
{
    open(u"guarded"_s);
    tapField();
    typeKeys(client, u"wrong"_s);
    enterWrongOne();
    // Taps at once, after 100 ms and after a second. If one of them kept the refused text, "open"
    // would be added to "wrong" and be refused as well.
    for (const double pauseMs : {0, 100, 1000}) {
        client.tap(*field());
        letPass(pauseMs);
    }
    typeKeys(client, u"open"_s);
    EXPECT_TRUE(isLetIn());
}

/// On the screen, whose own Enter not everybody looks for.
TEST_F(PasswordWindow, checksWhatStandsThereOnceTheKeyboardIsLowered)
{
    client.seminar.settings().set("passwordHash", digest::sha1("open"));
    for (const QString& content : {u""_s, u"guarded"_s}) {
        open(content);
        for (const QString& password : {u"wrong"_s, u"open"_s}) {
            tapField();
            client.stage->keyboardRaised(QRectF(0, 500, 1280, 300));
            handOver(client, password);
            // Takes the place of Enter, which isn't pressed anywhere in this test.
            client.stage->keyboardLowered();
            // Only the wrong password has a refusal to wait for; the right one closes the window,
            // which is checked after the loop.
            if (password == u"wrong"_s)
                Client::await("the refusal", isRefused);
        }
        EXPECT_TRUE(waitFor([] { return !isOpen(); })) << qPrintable(content);
    }
}

TEST_F(PasswordWindow, remembersTheRefusalOfWhoThoughtOfLeaving)
{
    client.seminar.settings().set("passwordHash", digest::sha1("open"));
    open({});
    tapField();
    typeKeys(client, u"wrong"_s);
    enterWrongOne();
    tapField();
    client.pressBack();  // ends the typing
    // With the typing over, this one asks whether to leave, and the answer below is no.
    client.pressBack();
    letPass(600);
    client.tapLabel("LABEL_NO"_text);
    letPass(600);
    // The refusal has to be remembered across the question: this tap must still clear "wrong", or
    // "open" would be added to it.
    tapField();
    typeKeys(client, u"open"_s);
    EXPECT_TRUE(isLetIn());
}

/// Their tap also lowers the keyboard.
TEST_F(PasswordWindow, letsNobodyInWhoGivesUp)
{
    client.seminar.settings().set("passwordHash", digest::sha1("open"));
    open({});
    tapField();
    typeKeys(client, u"open"_s);
    client.tap(SkinConst::CloseButtonSkin());
    // Time enough for a check set off by the lowered keyboard to lead on, if there were one.
    letPass(3000);
    EXPECT_TRUE(client.isAt<MainMenuScreen>());
}

TEST_F(PasswordWindow, goesOnWithWhatNobodyHasChecked)
{
    open(u"guarded"_s);
    tapField();
    typeKeys(client, u"wrong"_s);
    enterWrongOne();
    tapField();
    handOver(client, u"op"_s);
    client.pressBack();  // ends the typing, and has nothing checked
    EXPECT_FALSE(isRefused());
    tapField();
    // The connection breaks off during the check, so this Enter brings no verdict on "op".
    client.play("the gateway hangs up at isAuth");
    client.pressKey(KeyEvent::Enter);
    client.answer();
    client.play("the gateway recovers");
    tapField();
    // Neither the back key nor the broken connection has refused "op", so the tap must keep it,
    // and "en" makes it "open". Cleared like a refused password, the field would hold just "en".
    typeKeys(client, u"en"_s);
    EXPECT_TRUE(isLetIn());
}

/// Who composes words letter by letter: in Japan and Korea, and wherever a keyboard on the screen knows words.
class ComposedWords : public ::testing::Test {
protected:
    // The handler refers to a local of the test body, which is gone by now. It is taken away
    // before the client is destroyed, so that a late reply can't call it.
    ~ComposedWords() override { client.seminar.research().onReply = {}; }

    Guest client;
    // Declared after the client because it is built on the client's stage, and members are
    // constructed in the order of their declaration.
    StageWindow window{client.stage};
};

TEST_F(ComposedWords, countAsSoonAsTheyStandThere)
{
    QString answers;
    client.seminar.research().onReply = [&](const QString& reply) { answers = reply; };
    client.open();
    Client::await("the name's screen", [&] { return client.isAt<NameInputScreen>(); });
    letPass(600);
    client.tap(*field());
    // Only composed, with no enterWord to complete it: the tap on the button has to take the name
    // as it stands.
    compose(window, u"山田"_s);
    client.tap(SkinConst::EnterButtonSkin());
    client.allowDevices();
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
    EXPECT_EQ(client.seminar.center().person(u"山田"_s).name, u"山田"_s);

    letPass(600);
    client.closeWindows();
    client.turnTo([&] { return client.shows(SkinConst::ChatInputButtonSkin()); });
    client.tap(SkinConst::ChatInputButtonSkin());
    letPass(600);
    client.tap(*field());
    enterWord(window, u"안"_s);
    // The first syllable is entered and the second still in composition when the message is sent.
    // The line must end in both.
    compose(window, u"녕"_s);
    client.tap(SkinConst::SendButtonSkin());
    const auto hasLine = [](const TextField& text) { return text.text().endsWith(u"안녕"_s); };
    EXPECT_TRUE(waitFor([&] { return findVisible<TextField>(Client::shown(), hasLine) != nullptr; }));

    client.play("the questionnaire starts");
    client.awaitQuestionnaire();
    client.tap(*findVisible<FormEnqueteTextArea>(Client::shown()));
    compose(window, u"Kyoto"_s);
    // The wheel is turned in steps with pauses, to bring the button at the end of the form into
    // view before it is tapped.
    for (int notch = 0; notch < 10; ++notch) {
        client.stage->wheelTurned({client.stage->width() / 2, client.stage->height() / 2}, -5);
        letPass(300);
    }
    client.tap(SkinConst::FormEnqueteButtonSkin());
    EXPECT_TRUE(waitFor([&] { return answers.contains(u"Kyoto"_s); }));
}

TEST_F(ComposedWords, makeAKeyWhoseLastLetterSendsIt)
{
    openKeyEntry(client);
    client.tap(*field());
    // Full-width digits, as a Japanese input method produces them, which have to count like the
    // plain ones.
    const QString wide = u"１００００００３"_s;
    // The first way lets a single composition grow by a digit at a time, the second enters each
    // digit as a word of its own. Neither presses Enter, so it is the last digit that must send
    // the key.
    const std::function<void()> waysToType[] = {
        [&] {
            for (int length = 1; length <= wide.size(); ++length)
                compose(window, wide.left(length));
        },
        [&] {
            for (const QChar digit : service::Gateway::Keys::ended)
                enterWord(window, digit);
        },
    };
    for (const auto& type : waysToType) {
        type();
        EXPECT_TRUE(waitFor([] { return Client::findText("ERROR_OF_ALREADY_END_SEMINAR"_text) != nullptr; }));
        // The refused key is cleared away, so the second way of typing starts with an empty field.
        // The next tap also has to remove the message.
        EXPECT_EQ(field()->text(), QString());
        letPass(600);
        client.tap(*field());
        EXPECT_FALSE(Client::findText("ERROR_OF_ALREADY_END_SEMINAR"_text));
    }
}

TEST_F(ComposedWords, areConfirmedByAnEnterThatDoesNothingElse)
{
    client.openSettings(0);
    client.tap(*field());
    const auto typing = client.stage->focus();
    compose(window, u"せみなー"_s);
    enterWord(window, u"セミナー"_s);
    // The Return that confirmed the word reaches the window only as a release. It must not submit
    // the field or end the typing, so the focus has to stay where it was.
    releaseKey(window, Qt::Key_Return);
    EXPECT_EQ(client.stage->focus(), typing);
}

TEST(KeyEntry, takesAKeyThatIsCopiedFromAMail)
{
    Guest client;
    openKeyEntry(client);
    client.tap(*field());
    // Around the key stand marks that can't be seen: U+202A and U+202C, which control the writing
    // direction, and the zero-width space U+200B. No Enter follows, so the key has to be
    // recognised and sent without one.
    paste(client, u"\u202A\u200B%1\u202C"_s.arg(service::Gateway::Keys::ended));
    EXPECT_TRUE(waitFor([] { return Client::findText("ERROR_OF_ALREADY_END_SEMINAR"_text) != nullptr; }));
}

/// People press it once more than a conversion needs, or hold it; beside it lie keys that scroll.
class EscapeWhileTyping : public ::testing::Test {
protected:
    // Sends a press alone, so that a key can be held or repeated; releaseKey lets go of it. Unlike
    // press() it goes through the window, whose own handling of the keys thereby takes part.
    void strike(int key, Qt::KeyboardModifiers modifiers = {}, bool isRepeated = false)
    {
        QKeyEvent pressed(QEvent::KeyPress, key, modifiers, {}, isRepeated);
        QCoreApplication::sendEvent(&window, &pressed);
    }

    /// The word stays until the second one, which leads on as it does without any typing.
    void expectToEndTheTypingFirst(const char* where)
    {
        SCOPED_TRACE(where);
        letPass(600);
        const auto screen = client.screen();
        const auto text =
            findVisible<TextField>(Client::shown(), [](const TextField& field) { return field.isEditable(); });
        ASSERT_TRUE(text);
        client.tap(*text);
        ASSERT_EQ(client.stage->focus(), text);
        enterWord(window, u"山田"_s);
        // Keys that scroll, the plain one and the one on the number pad, must not take the focus
        // from the field.
        strike(Qt::Key_PageUp);
        strike(Qt::Key_PageUp, Qt::KeypadModifier);
        EXPECT_EQ(client.stage->focus(), text);
        strike(Qt::Key_Escape);
        // The repeat of a held key still belongs to the first press. Counted as a second one, it
        // would already leave the screen.
        strike(Qt::Key_Escape, {}, true);
        releaseKey(window, Qt::Key_Escape);
        strike(Qt::Key_PageUp);
        letPass(600);
        EXPECT_FALSE(client.stage->focus());
        EXPECT_EQ(client.screen(), screen);
        EXPECT_FALSE(Client::asks());
        EXPECT_EQ(text->text(), u"山田"_s);
        strike(Qt::Key_Escape);
        releaseKey(window, Qt::Key_Escape);
        // Some screens are left at once and others ask first, so either counts as leading on.
        EXPECT_TRUE(waitFor([&] { return client.screen() != screen || Client::asks(); }));
    }

    Viewer client;
    StageWindow window{client.stage};
};

// Each check ends with the screen left or a question raised, so the part after it makes its own
// way to the next field.
TEST_F(EscapeWhileTyping, keepsWhatWasTyped)
{
    openKeyEntry(client);
    expectToEndTheTypingFirst("key");

    client.play("those who log in get a questionnaire after");
    client.open();
    Client::await("the name's screen", [&] { return client.isAt<NameInputScreen>(); });
    expectToEndTheTypingFirst("name");
    client.enterRoom();
    client.pressBack();
    client.answer();
    client.awaitQuestionnaire();
    expectToEndTheTypingFirst("questionnaire after a seminar");
    client.play("those who log in get a questionnaire before");
    client.open();
    client.awaitQuestionnaire();
    expectToEndTheTypingFirst("questionnaire before a seminar");

    client.openContent(u"guarded"_s);
    Client::await("the password", [&] { return client.shows(SkinConst::CloseButtonSkin()); });
    letPass(600);
    client.type("open");
    client.pressKey(KeyEvent::Enter);
    Client::await("the description", [&] { return client.isDescribed(); });
    client.start();
    client.awaitQuestionnaire();
    expectToEndTheTypingFirst("questionnaire before a recording");
}

/// Who has entered what they typed isn't typing any more, wherever that has led.
TEST_F(EscapeWhileTyping, countsAtOnceOnceTheTextIsEntered)
{
    // Leaves the text unsent, which the questionnaire at the end needs; enter below adds the key
    // that submits it.
    const auto type = [&](const QString& text) {
        letPass(600);
        client.tap(*findVisible<TextField>(Client::shown(), [](const TextField& field) { return field.isEditable(); }));
        enterWord(window, text);
    };
    const auto enter = [&](const QString& text) {
        type(text);
        client.pressKey(KeyEvent::Enter);
    };
    // A single Escape has to lead on within 300 ms. If the field still counted as being typed
    // into, that Escape would only end the typing, and neither a new screen nor the exit question
    // would come.
    const auto expectTheFirstToCount = [&](const char* where) {
        const auto screen = client.screen();
        strike(Qt::Key_Escape);
        releaseKey(window, Qt::Key_Escape);
        EXPECT_TRUE(
            waitFor([&] { return client.screen() != screen || Client::findText("CONFIRM_EXIT"_text) != nullptr; }, 300))
            << where;
    };
    // Declines to leave, so that the next field can be tried from the same place.
    const auto stay = [&] {
        letPass(600);
        client.tapLabel("LABEL_NO"_text);
        letPass(600);
    };
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.open();
    Client::await("the name's screen", [&] { return client.isAt<NameInputScreen>(); });
    enter({});
    expectTheFirstToCount("no name");
    stay();
    client.answer();
    enter(u"山田"_s);
    expectTheFirstToCount("name");
    stay();
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
    letPass(600);
    client.closeWindows();
    client.turnTo([&] { return client.shows(SkinConst::ChatInputButtonSkin()); });
    client.tap(SkinConst::ChatInputButtonSkin());
    enter(u"山田"_s);
    expectTheFirstToCount("chat");

    // The gateway gives no answer to the reply, so the form is still there after it is sent, and
    // Escape meets it in that state.
    client.play("those who log in get a questionnaire before \n the gateway falls silent at submitResearchReply");
    client.open();
    client.awaitQuestionnaire();
    type(u"山田"_s);
    // The click is dispatched on the button itself. Without a press on the stage, it must be the
    // sending that ends the typing.
    findSkin(Client::shown(), SkinConst::FormEnqueteButtonSkin())->dispatchEvent(PointerEvent::click);
    expectTheFirstToCount("questionnaire");
}

TEST(TabKey, leadsThroughAFormThatGoesUpForTheKeyboard)
{
    Guest client;
    client.play("those who log in get a questionnaire before");
    client.open();
    client.awaitQuestionnaire();
    const auto isField = [](const TextField& text) { return text.isEditable(); };
    const auto first = findVisible<TextField>(Client::shown(), isField);
    client.stage->setFocus(first);
    // The keyboard covers the lower four fifths. On a stage 1000 high, a field has to come to lie
    // with its top between 0 and 200.
    const double top = client.stage->height() / 5;
    client.stage->keyboardRaised(QRectF(0, top, client.stage->width(), client.stage->height() - top));
    letPass(600);
    // Two steps forward and two back must end at the first field, and each has to move the focus
    // and lift the new field above the keyboard.
    for (const int key : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Backtab}) {
        const auto before = client.stage->focus();
        press(client, key);
        letPass(600);
        const auto field = client.stage->focus();
        EXPECT_NE(field, before);
        const double y = field->toStage({0, 0}).y();
        EXPECT_TRUE(y >= 0 && y < top) << y << " isn't above the keyboard";
    }
    EXPECT_EQ(client.stage->focus(), first);
}

TEST(CopiedKey, isTakenWhateverCameAlongUnseen)
{
    Guest client;
    openKeyEntry(client);
    // Blanks, line breaks, a tab and the ideographic space U+3000, each set around the same key.
    // Every variant arrives once as a commit and once from the clipboard, and must give the same
    // answer as the bare key.
    for (const QString& copied : {u" %1"_s, u"\r\n%1\r\n"_s, u" \n\t%1 \n"_s, u"\u3000%1\u3000"_s}) {
        for (const auto bring : {handOver, paste}) {
            client.tap(*field());
            bring(client, copied.arg(service::Gateway::Keys::ended));
            client.pressKey(KeyEvent::Enter);
            EXPECT_TRUE(waitFor([] { return Client::findText("ERROR_OF_ALREADY_END_SEMINAR"_text) != nullptr; }))
                << qPrintable(copied);
        }
    }
}

}  // namespace
}  // namespace aulivo::testing
