/*
 * Plays a random story to a client in a seminar room, then lets the same client leave and enter
 * again, and expects both visits to end up alike. The test's parameter seeds one generator from
 * which the choices of a story are drawn in order, so the same number tells the same story again.
 * Both states are turned into lines of text about what plays, what is visible and which polls are
 * open, and the lines found on just one side are compared. Before each reading the room is brought
 * to rest.
 */
#include <gtest/gtest.h>

#include <numeric>
#include <random>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "components/polls/LiveQuickEnquetePopoverViewContent.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "foundation/LiveCore.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/kit/Control.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/object/Error.h"
#include "runtime/text/TextField.h"
#include "screens/LiveFinishScreen.h"
#include "support/waitFor.h"
#include "ui/QZMobileApplication.h"
#include "walk/Guest.h"
#include "walk/Inspector.h"

namespace aulivo::testing {
namespace {

// What hosts, speakers and the service do
constexpr auto happenings =
    uR"(
    Anna presents
    Anna presents with an encoder
    Ben presents
    Carla gets ready to present
    Carla presents
    Anna stops presenting
    Carla stops presenting
    Anna leaves
    Anna goes away
    Anna comes back
    Anna mutes
    Anna unmutes
    Anna hides
    Anna appears
    Dora speaks
    Emil gets ready to speak
    Emil speaks
    Maria is called to the floor
    the speaker stops
    Dora leaves
    Dora goes away
    Dora comes back
    Dora mutes
    Dora unmutes
    Dora hides
    Dora appears
    the movie plays
    the movie plays without the presenter
    the movie pauses
    the movie stops
    Anna shares a desktop
    Anna shares a desktop beside the camera
    the desktop closes
    the layout is 1
    the layout is 2
    the layout is 10
    the layout is 12
    the permission to speak is off
    the permission to speak is on
    the chat is off
    the chat is on
    the links is off
    the audience count is off
    the poll asks "Is it?"
    the poll shows the answers
    the poll closes
    the board shows page 2
    the center calls noticeRecommendEdge with {"deprecated": [["127.0.0.1", 1]], "recommend": [["127.0.0.2", 1]]}
    the center calls noticeRecommendEdge with {"deprecated": [["127.0.0.2", 1]], "recommend": [["127.0.0.1", 1]]}
)";

// A model without a stream gives a line such as "movie: nothing", as does no model at all.
// Connection 0 means that no server connection was found for the stream.
QString played(const char* what, const std::shared_ptr<VideoComponentModel>& model)
{
    const auto stream = model ? model->ns() : nullptr;
    if (!stream)
        return u"%1: nothing"_s.arg(QString(what));
    const auto server = LiveStreamManager::getInstance()->getServerConnectionByNetStream(stream);
    // Whether pictures are wanted is asked first: "missing" stands for a picture that should be
    // there, "none" for one that was turned off.
    const char* picture = !model->receiveVideo() ? "none" : stream->pictures()->picture() ? "seen" : "missing";
    return u"%1: %2 over connection %3, picture %4, volume %5, buffer %6 s%7"_s.arg(QString(what), model->streamName())
        .arg(server ? static_cast<int>(server->id()) : 0)
        .arg(QString(picture))
        .arg(stream->volume())
        .arg(stream->bufferTime())
        .arg(model->pausing() ? u", paused"_s : QString());
}

/// All texts and controls below this node, each with its place.
void describe(const Node& node, QStringList& lines)
{
    // A hidden or fully transparent node ends the walk for its whole branch, since its children
    // can't be seen either.
    if (!node.isVisible() || node.alpha() <= 0)
        return;
    const QRect area = QRectF(node.toStage({0, 0}), node.toStage({node.width(), node.height()})).toRect();
    const auto* text = dynamic_cast<const TextField*>(&node);
    const bool isSeen = text ? !text->text().trimmed().isEmpty() : dynamic_cast<const Control*>(&node) != nullptr;
    if (isSeen)
        lines.append(u"%1 at %2,%3 %4×%5"_s.arg(text ? text->text() : nameOf(node))
                         .arg(area.x())
                         .arg(area.y())
                         .arg(area.width())
                         .arg(area.height()));
    for (int i = 0; i < node.childCount(); ++i)
        describe(*node.childAt(i), lines);
}

QStringList seenAndHeard()
{
    using Models = VideoPlayModeManager;
    QStringList lines = {
        played("presenter", Models::presenterVideoModel()),
        played("speaker", Models::speakerVideoModel()),
        played("desktop", Models::sharingVideoModel()),
        played("movie", Models::movieVideoModel()),
    };
    describe(Client::shown(), lines);
    return lines;
}

/// Polls that wait for an answer or show what others have answered, also below other windows.
QStringList polls()
{
    QStringList lines;
    const auto application = QZMobileApplication::getInstance();
    auto windows = application->popupViewStack();
    windows.push_back(application->popupView());
    for (const auto& window : windows) {
        const auto poll = std::dynamic_pointer_cast<LiveQuickEnquetePopoverViewContent>(window);
        // Windows of another kind, or none, give a null poll and no turn of the loop. The walk
        // starts at the children because describe() would give up at a window that is itself
        // hidden.
        for (int i = 0; poll && i < poll->childCount(); ++i)
            describe(*poll->childAt(i), lines);
    }
    lines.replaceInStrings(u"QZScreen/"_s, QString());  // so is the name of a layer that only the topmost window is in
    return lines;
}

// Keeps the order, and goes by content rather than by count: {a, b, b} without {b} leaves {a}.
QStringList without(const QStringList& lines, const QStringList& others)
{
    QStringList left;
    std::ranges::copy_if(lines, std::back_inserter(left), [&](const QString& line) { return !others.contains(line); });
    return left;
}

/// Somebody who comes and goes while the seminar goes its way.
class Newcomer : public ::testing::TestWithParam<int> {
protected:
    // Gives 0 to end - 1; end must be above zero. Each call uses up a number of the generator, so
    // a call added, dropped or moved changes the rest of the story for the same seed.
    qsizetype below(qsizetype end) { return static_cast<qsizetype>(_chance() % end); }

    void happen()
    {
        static const QStringList all = QString::fromUtf16(happenings).split(u'\n', Qt::SkipEmptyParts);
        const auto switches = MobileVideoPlayModeManager::getInstance();
        // The sentence is drawn even if the choice below replaces it. Of twelve choices one
        // reloads, one switches pictures, one switches sound, and the other nine play the
        // sentence.
        const QString happening = all[below(all.size())].trimmed();
        const qsizetype choice = below(12);
        if (choice == 0)
            LiveCore::getInstance()->startRefreshStreams();
        else if (choice == 1)
            switches->setAppReceiveVideo(!switches->appReceiveVideo());
        else if (choice == 2)
            switches->setAppReceiveAudio(!switches->appReceiveAudio());
        else
            tryTo(happening);
        // About a quarter of the pauses last 1500 ms, the others 0 to 399 ms, so an event may come
        // before the one ahead of it has settled.
        const int pauseMs = static_cast<int>(below(4) == 0 ? 1500 : below(400));
        _story.append(u"%1, then %2 ms"_s
                          .arg(choice == 0   ? u"a reload"_s
                               : choice == 1 ? u"pictures on or off"_s
                               : choice == 2 ? u"sound on or off"_s
                                             : happening)
                          .arg(pauseMs));
        letPass(pauseMs);
    }

    /// Not everybody is there all the time.
    void tryTo(const QString& happening)
    {
        // A sentence drawn by chance may not fit, as when Dora leaves who never spoke. The error
        // is dropped and the story goes on, though it still lists that sentence.
        try {
            client.play(happening);
        } catch (const Error&) {
        }
    }

    static void waitForHeldNews()
    {
        letPass(LiveStreamObserverManager::getInstance()->presenterStreamSuspendTimeMsec() + 1000);
    }

    /// Once nothing moves any more: the open polls, and the room without the windows that can be closed. Nobody joins
    /// as a speaker, and everybody may look at another part of the room, until the hosts order the same for all.
    QStringList settled()
    {
        client.play("Maria is refused the floor");  // else a countdown may still run
        waitForHeldNews();
        if (MyUserData::getInstance()->isSpeaker()) {
            client.play("the speaker stops");
            waitForHeldNews();
        }
        // Must come before the windows are closed, or the polls would be gone.
        const QStringList openPolls = polls();
        client.play("the layout is 1");
        client.closeWindows();
        QStringList last;
        // Puts a new look into last and compares it with the one before. The first turn compares
        // with an empty list and so always waits, as a look has at least the four lines about the
        // streams. Two equal looks in a row end the loop; after five it gives up, and the fifth
        // one counts.
        for (int turn = 0; turn < 5 && std::exchange(last, seenAndHeard()) != last; ++turn)
            waitForHeldNews();
        return openPolls + last;
    }

    [[nodiscard]] std::string story() const { return _story.join(u'\n').toStdString(); }

    Guest client;

private:
    std::mt19937 _chance{static_cast<std::mt19937::result_type>(GetParam())};
    QStringList _story;
};

/// Whoever has been in the room for a while sees, hears and is offered the same as somebody who joins now.
TEST_P(Newcomer, findsTheRoomAsOthersSeeIt)
{
    client.play(u"the setting additionalBufferTime is %1"_s.arg(below(2)));
    if (below(3) == 0)
        client.play(uR"(the setting relayServers is [{"type": 3}])"_s);
    client.play("Anna presents");
    client.enterRoom();
    for (int i = 0; i < 25; ++i)
        happen();
    // The story may have left pictures or sound switched off; both must be on, or there would be
    // less to compare.
    const auto switches = MobileVideoPlayModeManager::getInstance();
    switches->setAppReceiveVideo(true);
    switches->setAppReceiveAudio(true);
    // The same client plays both parts, so nothing may happen in the seminar between the two
    // looks.
    const QStringList stayed = settled();
    client.pressBack();
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    client.enterRoomWithWindows();
    const QStringList joined = settled();
    // Just the differences are compared, so a failure prints them alone: {a, b} and {a, c} give
    // "b" and "c", while equal rooms give two empty texts.
    EXPECT_EQ(without(stayed, joined).join(u'\n').toStdString(), without(joined, stayed).join(u'\n').toStdString())
        << story();
}

/// A few each time. "AULIVO_TEST_STORIES" tells how many to play instead, to find what nobody has thought of.
std::vector<int> stories()
{
    // A variable that is unset or no number reads as 0 and leaves the list empty, which picks the
    // seeds 5 and 19. With 100 the seeds are 0 to 99.
    std::vector<int> all(qEnvironmentVariableIntValue("AULIVO_TEST_STORIES"));
    std::iota(all.begin(), all.end(), 0);
    return all.empty() ? std::vector{5, 19} : all;
}

INSTANTIATE_TEST_SUITE_P(Stories, Newcomer, ::testing::ValuesIn(stories()));

}  // namespace
}  // namespace aulivo::testing
