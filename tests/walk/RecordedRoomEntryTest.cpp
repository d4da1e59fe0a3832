/*
 * Enters recorded rooms and documents while the test servers refuse, hang up or fall silent, and
 * checks what the viewer is told, where he ends up and whether a connection is left. A Trouble
 * names a content, the line of script that causes the failure and the words expected for it; the
 * parameterised suites run the same walk over many of them. The script has to be played before the
 * step that it disturbs. Several tests then let the servers recover and enter once more, since a
 * failure must not spoil the next entry. Single tests follow for a cut session, the cdn, the
 * background, links and passwords.
 */
#include <gtest/gtest.h>

#include "mobile/controls.h"
#include "runtime/input/KeyEvent.h"
#include "screens/LiveFinishScreen.h"
#include "screens/MainMenuScreen.h"
#include "screens/contents/OndemandScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZTextInput.h"
#include "walk/Viewer.h"

namespace aulivo::testing {
namespace {

// Only the beginnings of the sentences: the tests compare with startsWith(), so a code may follow.
constexpr auto noSystem = "Failed to get the system information.";
constexpr auto noServer = "Failed to connect with the streaming server.";
constexpr auto noData = "Unable to load recording data.";
constexpr auto isFull = "This seminar is full.";

struct Trouble {
    const char* content;
    const char* script;
    const char* told;  ///< how it begins
    // Looked for anywhere in the sentence, as its place isn't fixed.
    const char* code = "";
};

// GoogleTest finds this function by its name and by the namespace of Trouble, and prints the row
// in words instead of bytes when a test fails.
void PrintTo(const Trouble& trouble, std::ostream* out)
{
    *out << trouble.content << ": " << trouble.script;
}

class EntryToARecordedRoom : public ::testing::TestWithParam<Trouble> {
protected:
    // The fault comes first, because opening the content already calls the gateway.
    void openContent()
    {
        client.play(GetParam().script);
        client.openContent(GetParam().content);
    }

    // Names each server that a row may have disturbed, so a test needn't know which one it was.
    void repairServers()
    {
        client.play(
            "the gateway recovers\nthe probe recovers\nthe recordings recovers\nthe documents recovers\nthe cdn "
            "recovers");
    }

    Viewer client;
};

using FailingEntry = EntryToARecordedRoom;

// The alias gives this suite a name of its own. EntryWithoutAnswer has the same fixture, but its
// rows are kept apart from these.
TEST_P(FailingEntry, isToldOnceAndLeadsToTheMenu)
{
    const auto& [content, script, told, code] = GetParam();
    openContent();
    // A failure of the gateway is told before there is a description. The streaming servers are
    // first asked after the start, so for their rows the description comes first and the alert
    // follows.
    Client::await("an answer", [this] { return client.isDescribed() || Client::asks(); });
    if (client.isDescribed())
        client.start();
    const QString sentence = Viewer::question();
    EXPECT_TRUE(sentence.startsWith(QString::fromLatin1(told))) << qPrintable(sentence);
    EXPECT_TRUE(sentence.contains(QString::fromLatin1(code))) << qPrintable(sentence);
    // A brace would be a placeholder that nobody has filled in.
    EXPECT_FALSE(sentence.contains(u'{')) << qPrintable(sentence);
    EXPECT_TRUE(client.holdsNoConnection());
    client.answer();
    EXPECT_TRUE(waitFor([this] { return client.isAt<MainMenuScreen>(); }));
    // Time for a second alert, which a connection that fails later might still raise over the
    // menu.
    letPass(300);
    EXPECT_TRUE(client.isAt<MainMenuScreen>());
    EXPECT_FALSE(Client::asks()) << "it was told twice";

    repairServers();
    // The content of the row may itself be the trouble, as with "lost", so one of the same kind
    // that works is entered instead: "lost-document" leads to "document", "private" to
    // "recording".
    client.enter(QString::fromLatin1(content).endsWith(u"document") ? u"document"_s : u"recording"_s);
}

// The code tells how far an entry came. For a recording, (E211) stands for the probe, (E232) for
// the connection to the recordings and (E350) for the data. For a document the probe has (E241),
// and what goes wrong with its own server is told as (E350).
INSTANTIATE_TEST_SUITE_P(
    Servers, FailingEntry,
    ::testing::Values(Trouble{"recording", "the gateway refuses getMobileVersion with Closed", noSystem},
                      Trouble{"recording", "the gateway hangs up at getMobileVersion", noSystem},
                      Trouble{"recording", "the gateway refuses getLogInfo with Closed", noSystem, "Closed"},
                      Trouble{"recording", "the gateway hangs up at getLogInfo", noSystem},
                      Trouble{"recording", "the gateway answers getLogInfo with null", noSystem},
                      Trouble{"private", "", "The Seminar is currently not in session."},
                      Trouble{"recording", "the probe hangs up at connect", noServer, "(E211)"},
                      Trouble{"recording", "the recordings refuses connect with FULL_ONDEMAND", isFull},
                      Trouble{"recording", "the recordings refuses connect with License.Limit.Exceeded", isFull},
                      Trouble{"recording", "the recordings refuses connect with Closed", noServer, "(E232)"},
                      Trouble{"recording", "the recordings hangs up at connect", noServer, "(E232)"},
                      Trouble{"recording", "the recordings hangs up at getFsoDatas", noData, "(E350)"},
                      Trouble{"lost", "", noData, "(E350)"},
                      Trouble{"document", "the gateway refuses getLogInfo with Closed", noSystem, "Closed"},
                      Trouble{"document", "the gateway hangs up at getLogInfo", noSystem},
                      Trouble{"document", "the probe hangs up at connect", noServer, "(E241)"},
                      Trouble{"document", "the documents refuses connect with Closed", noData, "(E350)"},
                      Trouble{"document", "the documents hangs up at connect", noData, "(E350)"},
                      Trouble{"document", "the documents hangs up at use", noData, "(E350)"},
                      Trouble{"lost-document", "", noData, "(E350)"}));

using EntryWithoutAnswer = EntryToARecordedRoom;

// Silence differs from a refusal in that nothing is told for the time being. The back key must
// lead out nevertheless, and the same content must open afterwards.
TEST_P(EntryWithoutAnswer, isLeftWithTheBackKey)
{
    openContent();
    // Without an answer of the gateway there is no description and hence nothing to start.
    if (!QString::fromLatin1(GetParam().script).startsWith(u"the gateway"))
        client.start();
    letPass(700);
    // The wait has to be shorter than the client's own patience, else an alert would be open and
    // the back key would be tried on that.
    ASSERT_FALSE(Client::asks());
    ASSERT_FALSE(client.isInRoom());
    client.pressBack();
    // Where the key leads depends on how far the entry came: to the description or to the menu.
    const auto isOut = [this] { return client.isDescribed() || client.isAt<MainMenuScreen>(); };
    EXPECT_TRUE(waitFor(isOut));

    repairServers();
    // From the description the room can be started directly; from the menu the content has to be
    // opened first.
    const bool isDescribed = client.isDescribed();
    if (!isDescribed)
        client.openContent(GetParam().content);
    client.start();
    Client::await("the room", [this] { return client.isInRoom(); });
    client.pressBack();
    EXPECT_TRUE(client.holdsNoConnection());
}

// These rows name no sentence, which leaves `told` a null pointer, so the test above must not read
// it.
INSTANTIATE_TEST_SUITE_P(Servers, EntryWithoutAnswer,
                         ::testing::Values(Trouble{"recording", "the gateway falls silent at getMobileVersion"},
                                           Trouble{"recording", "the gateway falls silent at getLogInfo"},
                                           Trouble{"recording", "the probe falls silent at connect"},
                                           Trouble{"cdn", "the cdn falls silent at connect"},
                                           Trouble{"recording", "the recordings falls silent at connect"},
                                           Trouble{"recording", "the recordings falls silent at getFsoDatas"},
                                           Trouble{"document", "the gateway falls silent at getLogInfo"},
                                           Trouble{"document", "the probe falls silent at connect"},
                                           Trouble{"document", "the documents falls silent at connect"},
                                           Trouble{"document", "the documents falls silent at use"}));

/// Once the network is back.
class ReturnToARecordedRoom : public ::testing::TestWithParam<Trouble> {
protected:
    Viewer client;
};

// The viewer is already in the room when the trouble begins. The words are those of a failed
// entry, but the answer leads to the last screen instead of the menu.
TEST_P(ReturnToARecordedRoom, isRefusedWithTheWordsOfAnEntry)
{
    const auto& [content, script, told, code] = GetParam();
    client.enter(QString::fromLatin1(content));
    client.loseNetwork();
    letPass(40'000);
    // The old connection is ended and the new fault is set while the network is still away, so
    // that the first attempt after its return meets the refusal.
    client.play("the recordings hangs up");
    client.play(script);
    letPass(200);
    // An attempt that can't even reach the server must not be reported as a refusal.
    EXPECT_FALSE(Client::asks()) << "there is no network";
    client.findNetwork();
    const QString sentence = Viewer::question();
    EXPECT_TRUE(sentence.startsWith(QString::fromLatin1(told))) << qPrintable(sentence);
    EXPECT_TRUE(sentence.contains(QString::fromLatin1(code))) << qPrintable(sentence);
    EXPECT_TRUE(client.holdsNoConnection());
    client.answer();
    EXPECT_TRUE(waitFor([this] { return client.isAt<LiveFinishScreen>(); }));
}

INSTANTIATE_TEST_SUITE_P(
    Servers, ReturnToARecordedRoom,
    ::testing::Values(Trouble{"recording", "the recordings refuses connect with FULL_ONDEMAND", isFull},
                      Trouble{"recording", "the recordings refuses connect with License.Limit.Exceeded", isFull},
                      Trouble{"cdn", "the recordings refuses connect with Closed", noServer, "(E232)"}));

/// Its data, which is read over another connection, would never come.
TEST(EntryToARecording, failsWithItsSession)
{
    Viewer client;
    client.play("the recordings falls silent at getFsoDatas");
    client.openContent(u"recording"_s);
    client.start();
    // A reference, because the wait below has to see the connections that are added later.
    const auto& clients = client.seminar.server().application("recordings").clients();
    Client::await("both connections", [&] { return clients.size() == 2; });
    letPass(300);
    // Cuts the connection that came first, the session, while the one for the data stays open and
    // silent. The alert must therefore name the server and not the data.
    clients.front()->link().cutAfter(0);
    EXPECT_TRUE(Viewer::question().startsWith(QString::fromLatin1(noServer)));
    client.answer();
    EXPECT_TRUE(waitFor([&] { return client.isAt<MainMenuScreen>(); }));
    client.play("the recordings recovers");
    EXPECT_TRUE(client.holdsNoConnection());
}

// An entry gets by without the cdn: neither an alert nor a failure follows when it hangs up at
// once.
TEST(EntryToARecording, doesWithoutItsCdn)
{
    Viewer client;
    client.play("the cdn hangs up at connect");
    client.enter(u"cdn"_s);
    EXPECT_FALSE(Client::asks());
}

TEST(EntryToARecording, goesOnInTheBackgroundButPlaysNothingThere)
{
    Viewer client;
    // Holds the entry back just before its data arrives, so that it is certainly unfinished when
    // the client goes to the background.
    client.play("the recordings falls silent at getFsoDatas");
    client.openContent(u"recording"_s);
    client.start();
    letPass(500);
    Client::toBackground();
    client.play("the recordings recovers");
    EXPECT_TRUE(waitFor([&] { return client.isAt<OndemandScreen>(); }));
    letPass(300);
    // The screen of the recording is there, but the viewer counts as in the room only when it
    // plays.
    EXPECT_FALSE(client.isInRoom()) << "it plays";
}

/// Else its server is connected once the way there is found, and for good if it never answers.
TEST(EntryToADocument, endsWhenALinkLeadsElsewhere)
{
    Viewer client;
    // Both stay silent: the probe keeps the entry waiting, and the documents would keep a late
    // connection open, where the count below can see it.
    client.play("the probe falls silent at connect\nthe documents falls silent at connect");
    client.openContent(u"document"_s);
    client.start();
    letPass(300);
    client.followLink(u"recording"_s);
    Client::await("the recording", [&] { return client.isDescribed(); });
    // If the abandoned entry were still trying, it would now find its way to the documents.
    client.play("the probe recovers");
    letPass(2500);  // the next way is tried after two seconds
    EXPECT_EQ(client.seminar.server().application("documents").connectedClients(), 0);
    EXPECT_TRUE(client.holdsNoConnection());
}

class PasswordOfARecording : public ::testing::Test {
protected:
    void enterPassword()
    {
        client.openContent(u"guarded"_s);
        Client::await("the window", [this] { return client.shows(SkinConst::CloseButtonSkin()); });
        // The window needs a moment after its close button is visible before it is typed into.
        letPass(400);
        client.type("open");
        client.pressKey(KeyEvent::Enter);
    }

    Viewer client;
};

TEST_F(PasswordOfARecording, canBeSentAgainWhenNobodyChecksIt)
{
    // Both faults run with one viewer: the second round opens the content from the description at
    // which the first one arrived.
    for (const char* fault : {"the gateway refuses isAuth with Closed", "the gateway hangs up at isAuth"}) {
        client.play(fault);
        enterPassword();
        client.answer();
        client.play("the gateway recovers");
        letPass(100);
        const auto input = findVisible<QZTextInput>(Client::shown());
        ASSERT_TRUE(input) << fault;
        // The window has to come back with what was typed, so that nobody must enter it again.
        EXPECT_EQ(input->text(), "open") << fault;
        client.type(input->text());
        client.pressKey(KeyEvent::Enter);
        EXPECT_TRUE(waitFor([this] { return client.isDescribed(); })) << fault;
    }
}

// The check never ends by itself here. After the back key neither the window nor a late result may
// turn up over the menu, and another recording must open.
TEST_F(PasswordOfARecording, canBeGivenUpWhileItIsChecked)
{
    client.play("the gateway falls silent at isAuth");
    enterPassword();
    letPass(500);
    client.pressBack();
    EXPECT_TRUE(waitFor([this] { return client.isAt<MainMenuScreen>(); }));
    letPass(500);
    EXPECT_FALSE(client.shows(SkinConst::CloseButtonSkin()));
    client.play("the gateway recovers");
    client.enter(u"recording"_s);
}

TEST_F(PasswordOfARecording, canBeGivenUpWhenNobodyChecksIt)
{
    client.play("the gateway refuses isAuth with Closed");
    enterPassword();
    Client::await("the failure", Client::asks);
    // The back key takes the place of the answer: it has to close the alert as well as lead to the
    // menu.
    client.pressBack();
    EXPECT_TRUE(waitFor([this] { return client.isAt<MainMenuScreen>(); }));
    letPass(500);
    EXPECT_FALSE(Client::asks());
}

}  // namespace
}  // namespace aulivo::testing
