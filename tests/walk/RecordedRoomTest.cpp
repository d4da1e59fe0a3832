/*
 * Leaves recorded rooms and documents in different ways and comes back, to see that connections
 * end, that the place is remembered and that late input leads nowhere. The ways out are plain
 * functions on a Viewer; they are the rows of a parameterised suite, and later tests call some of
 * them as steps. Each returns only once the viewer has arrived outside, so the next step can
 * follow directly. ResumedRecording keeps its storage apart from the client, which lets a second
 * client find what the first one saved. The last tests turn the device, answer old alerts, repeat
 * visits and move an enlarged document.
 */
#include <gtest/gtest.h>

#include "components/player/ChoiceRow.h"
#include "mobile/controls.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/kit/LabelButton.h"
#include "screens/LiveFinishScreen.h"
#include "screens/MainMenuScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Viewer.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo::testing {
namespace {

// Asked anew for each use, so that no test holds on to a clock across rooms or viewers.
std::shared_ptr<OndemandTimelineManager> clock()
{
    return OndemandTimelineManager::getInstance();
}

// Returns with the alert still open; the caller decides how it is answered.
void loseConnection(Viewer& client)
{
    client.play("the recordings hangs up");
    Client::await("the alert", Client::asks);
}

// The ways out

struct WayOut {
    const char* what;
    const char* content;
    // Called in the room, and twice for the same viewer, so it may not rely on anything that its
    // first run has used up.
    void (*go)(Viewer& client);
};

void PrintTo(const WayOut& way, std::ostream* out)
{
    *out << way.content << ", " << way.what;
}

class WayOutOfARecordedRoom : public ::testing::TestWithParam<WayOut> {};

// Leaves, comes back and leaves again by the same way. The second time shows that the room entered
// in between was a complete one.
TEST_P(WayOutOfARecordedRoom, leavesNoConnectionAndTheWayBackOpen)
{
    const auto& [what, content, go] = GetParam();
    Viewer client;
    client.enter(content);
    go(client);
    // Going back ends at the description, from where the start is enough. The other ways end
    // further out and need the whole entry.
    if (client.isDescribed())
        client.start();
    else
        client.enter(content);
    Client::await("the room again", [&] { return client.isInRoom(); });
    // Time for an alert or an end that still belongs to the first visit and would strike the new
    // room.
    letPass(500);
    EXPECT_TRUE(client.isInRoom());
    EXPECT_FALSE(Client::asks());
    go(client);
    EXPECT_TRUE(client.holdsNoConnection());
}

void endPlaying(Viewer& client)
{
    client.endPlaying();
    // Either screen will do, since this way serves recordings and documents alike.
    Client::await("the end", [&] { return client.isAt<LiveFinishScreen>() || client.isAt<MainMenuScreen>(); });
}

void goBack(Viewer& client)
{
    client.pressBack();
    Client::await("the description", [&] { return client.isDescribed(); });
}

void goWithTheConnection(Viewer& client)
{
    loseConnection(client);
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
}

void loseCdn(Viewer& client)
{
    client.play("the cdn hangs up");
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
}

// The link leads to a content that is refused, so the way ends in the menu. The room must be given
// up even though nothing takes its place.
void followLink(Viewer& client)
{
    client.followLink(u"private"_s);
    Client::await("the refusal", Client::asks);
    client.answer();
    Client::await("the menu", [&] { return client.isAt<MainMenuScreen>(); });
}

INSTANTIATE_TEST_SUITE_P(All, WayOutOfARecordedRoom,
                         ::testing::Values(WayOut{"end", "recording", endPlaying}, WayOut{"back", "recording", goBack},
                                           WayOut{"lost", "recording", goWithTheConnection},
                                           WayOut{"link", "recording", followLink}, WayOut{"back", "cdn", goBack},
                                           WayOut{"lost", "cdn", loseCdn}, WayOut{"end", "document", endPlaying},
                                           WayOut{"back", "document", goBack}, WayOut{"link", "document", followLink}));

// The place where the viewer left off

class ResumedRecording : public ::testing::Test {
protected:
    void watch(int seconds)
    {
        // Scene 1 and not 0, so that a recording which merely starts from the beginning is noticed
        // by its scene.
        clock()->changeScene(1, seconds * 1000);
        letPass(200);
    }

    /// When the recording is entered again, playback goes on a little before the place where it was left.
    void expectResumedAt(int seconds)
    {
        constexpr int repeatedMs = 5000;
        client->enter(u"recording"_s);
        EXPECT_EQ(clock()->currentScene(), 1);
        // For 20 seconds the middle is 20 000 - 5000 + 1500 = 16 500, which accepts 15 000 to 18
        // 000: never more than the repeated 5 s too early, with 3 s for what has been played since
        // the entry.
        EXPECT_NEAR(clock()->currentTime(), seconds * 1000 - repeatedMs + 1500, 1500);
    }

    // Declared before the client and so removed after it. A new Viewer with the same path finds
    // what the former one has stored.
    QTemporaryDir storage;
    std::unique_ptr<Viewer> client = std::make_unique<Viewer>(storage.path());
};

TEST_F(ResumedRecording, goesOnAfterTheWindowWasClosed)
{
    client->enter(u"recording"_s);
    watch(20);
    Client::closeWindow();
    // The server belongs to the viewer and goes with it, so its port has to be read before.
    const quint16 port = client->seminar.server().port();
    // Destroyed before the next one is made. In a single assignment the new viewer would be built
    // while the old one still held the port.
    client.reset();
    client = std::make_unique<Viewer>(storage.path(), port);
    expectResumedAt(20);
}

TEST_F(ResumedRecording, goesOnAfterALinkLedElsewhere)
{
    client->enter(u"recording"_s);
    watch(20);
    client->followLink(u"document"_s);
    Client::await("the document", [&] { return client->isDescribed(); });
    // Enters the recording from the document's description, without a stop at the menu.
    expectResumedAt(20);
}

TEST_F(ResumedRecording, forgetsNothingWithTheConnection)
{
    client->enter(u"recording"_s);
    watch(20);
    // Going back stores the place at 20 s. The room is then watched up to 40 s and lost, and the
    // earlier place is the one that counts in the end.
    goBack(*client);
    client->start();
    Client::await("the room", [&] { return client->isInRoom(); });
    watch(40);
    loseConnection(*client);
    // While the alert is open, the back key does nothing in a room: the alert stays and the
    // description doesn't appear.
    client->pressBack();
    letPass(300);
    EXPECT_TRUE(Client::asks());
    EXPECT_FALSE(client->isDescribed());
    // Going to the background must not overwrite the stored place either while the connection is
    // lost.
    Client::toBackground();
    Client::toForeground();
    client->answer();
    Client::await("the last screen", [&] { return client->isAt<LiveFinishScreen>(); });
    expectResumedAt(20);
}

/// The clock may have run a little beyond the end by then.
TEST_F(ResumedRecording, goesOnAtTheEndOfAScene)
{
    client->enter(u"recording"_s);
    clock()->changeScene(0, 62'000);
    goBack(*client);
    client->start();
    Client::await("the room", [&] { return client->isInRoom(); });
    EXPECT_EQ(clock()->currentScene(), 0);
    // The same range that expectResumedAt() would take for 60 s, 55 000 to 58 000. The viewer
    // returns to the last seconds of scene 0 and not to the next scene.
    EXPECT_NEAR(clock()->currentTime(), 56'500, 1500);
}

// The network fails

TEST(RecordedRoom, canBeUsedWhileItWaitsForTheNetwork)
{
    Viewer client;
    client.enter(u"recording"_s);
    letPass(500);
    // Puts the clock into its waiting state by hand; the connection itself is sound.
    clock()->waitAt(5000);
    letPass(500);
    client.tap(SkinConst::PauseSkin());
    EXPECT_FALSE(clock()->isWaiting());
    // Waits once more, because leaving has to work in this state too.
    clock()->waitAt(5000);
    endPlaying(client);
}

// The device is turned

TEST(RecordedRoom, keepsAnOpenSelectorBesideItsButton)
{
    Viewer client;
    client.enter(u"recording"_s);
    letPass(500);
    // Both corners are taken to the stage, so the places of nodes with different parents can be
    // compared.
    const auto placeOf = [](const Node& node) {
        return QRectF(node.toStage({0, 0}), node.toStage({node.width(), node.height()}));
    };
    const QSizeF size(client.stage->width(), client.stage->height());
    for (const auto& button : {SkinConst::CameraButtonSkin(), SkinConst::MicButtonSkin()}) {
        client.tap(button);
        letPass(500);
        // Turned and then turned back, so the second button starts from the same size as the
        // first.
        for (const QSizeF& turned : {size.transposed(), size}) {
            client.resize(turned.toSize());
            letPass(300);
            // Looked up again after each turn, along with the button, as both may have been placed
            // anew.
            const auto selector = findVisible<ChoiceRow>(Client::shown());
            ASSERT_TRUE(selector);
            const QRectF place = placeOf(*selector);
            const QRectF beside = placeOf(*findSkin(Client::shown(), button));
            EXPECT_TRUE(QRectF({0, 0}, turned).contains(place));
            EXPECT_LT(place.right(), beside.left());
            EXPECT_NEAR(place.top(), beside.top(), 1);
            // The gap has to be narrower than the button itself, else the selector would merely be
            // somewhere to its left.
            EXPECT_LT(beside.left() - place.right(), beside.width());
        }
    }
}

// Again and again

/// An answer that comes as a link already leads elsewhere.
TEST(RecordedRoom, answersToOldAlertsLeadNowhere)
{
    Viewer client;
    const auto answerTooLate = [&] {
        Client::await("the alert", Client::asks);
        letPass(300);
        // Found while the alert is shown; once the link is followed, a search might no longer meet
        // it.
        const auto button = findVisible<LabelButton>(Client::shown());
        client.openContent(u"document"_s);
        // The tap comes before the document has answered. Its usual effect, leading to the last
        // screen or the menu, must not carry the viewer away from there.
        client.tap(*button);
        Client::await("the document", [&] { return client.isDescribed(); });
        letPass(500);
        EXPECT_TRUE(client.isDescribed());
        EXPECT_FALSE(Client::asks());
    };
    // Two kinds of alerts are tried: one from a room that lost its connection, then one from an
    // entry that failed.
    client.enter(u"recording"_s);
    loseConnection(client);
    answerTooLate();
    client.openContent(u"lost"_s);
    client.start();
    answerTooLate();
}

TEST(RecordedRoom, opensAgainForWhoLeavesItAndTapsAtOnce)
{
    Viewer client;
    client.openContent(u"recording"_s);
    Client::await("the description", [&] { return client.isDescribed(); });
    const auto startButton = findSkin(Client::shown(), SkinConst::DetailViewingButtonSkin());
    // Remembered as a point on the stage, since the tap below is made without waiting for the
    // button to be back.
    const QPointF place = startButton->toStage(startButton->bounds().center());
    client.start();
    Client::await("the room", [&] { return client.isInRoom(); });
    letPass(500);  // else it would be taken for a second tap on the same button
    client.pressBack();
    client.stage->pointerPressed(place);
    client.stage->pointerReleased(place);
    // Otherwise the wait could be content with the old room, which still counts for a moment.
    letPass(100);  // until the room that was left has ended
    Client::await("the room again", [&] { return client.isInRoom(); });
}

TEST(RecordedRoom, manyOfThemLeaveNothingBehind)
{
    Viewer client;
    client.expectNothingLeftBy([&](int visit) {
        // Visits 0, 4, 8 and so on open the document, the others the recording, so both kinds and
        // the change between them are covered.
        client.enter(visit % 4 == 0 ? u"document"_s : u"recording"_s);
        goBack(client);
    });
}

// Documents

TEST(OpenedDocument, staysEnlargedHoweverQuicklyItIsMoved)
{
    Viewer client;
    client.enter(u"document"_s);
    letPass(600);
    const auto board = WhiteboardStatusManager::getInstance()->mainViewPort();
    client.tapAt(0.5, 0.3);
    client.tapAt(0.5, 0.3);
    // An enlarged board begins to the left of the stage, hence the negative x; it also is the mark
    // that the flicks have to pass.
    const QPointF before = board->getViewPosition();
    EXPECT_LT(before.x(), 0) << "two taps enlarge it";
    // Two presses at the same place without a pause resemble the double tap above. Taken for one,
    // they could undo the enlargement, and x would rise instead of falling further.
    for (int flick = 0; flick < 2; ++flick) {
        const QPointF middle(client.stage->width() / 2, client.stage->height() / 2);
        client.stage->pointerPressed(middle);
        client.stage->pointerMoved(middle - QPointF(30, 0));
        client.stage->pointerReleased(middle - QPointF(30, 0));
    }
    EXPECT_LT(board->getViewPosition().x(), before.x());
}

}  // namespace
}  // namespace aulivo::testing
