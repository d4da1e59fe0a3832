/*
 * Plays one scripted recording of three scenes and compares the player with a table of what should
 * be there at the clock's time, after random actions of a viewer. recording() builds the timeline
 * for the test server and the table `shown` repeats it by hand, so a change to one needs the same
 * change in the other. faults() reads the clock, the video models, the chat and the whiteboard and
 * puts into words what doesn't fit; expectNoFaultAfter() polls it until it has nothing to say. One
 * test acts in quick bursts, the other acts while the network is away and checks once it is back.
 */
#include <gtest/gtest.h>

#include <list>
#include <random>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "components/player/ControlPanelEvent.h"
#include "components/player/OndemandControlPanelComponent.h"
#include "ondemand/chat/OndemandTextChatComponentModel.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "support/waitFor.h"
#include "walk/Viewer.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo::testing {
namespace {

constexpr double sceneSeconds = 20;
// One second more than a scene has. faults() limits the time to 20, and since `until` is
// exclusive, a stream that lasts to the very end must have a larger value there to be still due at
// 20.
constexpr double end = sceneSeconds + 1;

/// A stream that is seen for a part of a scene.
struct Shown {
    int scene = 0;
    // Both are seconds of the scene: `from` is included, `until` is not. At 12 s the speaker of
    // scene 0 is already gone.
    double from = 0;
    double until = 0;
    // Also serves as the key: faults() compares these function pointers to find the row for a
    // model.
    std::shared_ptr<VideoComponentModel> (*model)() = nullptr;
    const char* file = "";
    double second = 0;  ///< of the file, at the beginning
    // The movie is paused: its position stays at `second` however long the row has lasted.
    bool stands = false;
};

// Rows of one model within one scene must not overlap, because the search takes the first that
// fits. The movie runs from 3 to 8 and so reaches its second 5, where it is paused until 12. At 14
// it has played for two more seconds and is expected at 5 + 2 = 7.
const Shown shown[] = {
    {0, 0, end, VideoPlayModeManager::presenterVideoModel, "anna", 2},
    {0, 5, 12, VideoPlayModeManager::speakerVideoModel, "carla", 1},
    {1, 0, end, VideoPlayModeManager::presenterVideoModel, "ben", 5},
    {1, 4, 10, VideoPlayModeManager::sharingVideoModel, "desktop", 0},
    {2, 0, end, VideoPlayModeManager::presenterVideoModel, "anna", 25},
    {2, 3, 8, VideoPlayModeManager::movieVideoModel, "movie", 0},
    {2, 8, 12, VideoPlayModeManager::movieVideoModel, "movie", 5, true},
    {2, 12, 16, VideoPlayModeManager::movieVideoModel, "movie", 5},
};

service::RecordedSeminar recording()
{
    using Scene = service::RecordedScene;
    service::RecordedSeminar seminar;
    seminar.speeds = {1, 2};
    // The lengths must cover the latest second that is played: anna starts at 25 in the last scene
    // and goes on for 20, which needs 45 of her 50.
    seminar.presenter = {{"anna", 50}, {"ben", 30}};
    seminar.audience = {{"carla", 12}};
    seminar.sharing = {{"desktop", 12}};
    seminar.movie = {{"movie", 20}};
    // The pages are numbered in this order, 0 red, 1 green and 2 blue, and faults() relies on it
    // when it picks the expected colour.
    for (const int colour : {0xFF0000, 0x00FF00, 0x0000FF})
        seminar.page({}, false, Value::list({Value::list({509, 1, 0, 0, colour, 524, 393})}));
    for (int i = 0; i < 3; ++i) {
        auto& scene = seminar.scene(sceneSeconds);
        scene.turnsTo(0, i);
        // Each scene begins with the page of its own number and turns to the next at 9 s. Scene 2
        // begins blue and wraps around to red.
        scene.turnsTo(9, (i + 1) % 3);
        // One message a second, with the scene's number in front. The count of messages thus tells
        // the time, and the beginning of the last one tells the scene.
        for (int second = 0; second < sceneSeconds; ++second)
            scene.says(second, u"Ben"_s, u"%1:%2"_s.arg(i).arg(second));
        // Name, index in `presenter` and first second of the file have to agree with the presenter
        // rows of `shown`.
        scene.presents(0, i == 1 ? u"Ben"_s : u"Anna"_s, i == 1 ? 1 : 0, i == 0 ? 2 : i == 1 ? 5 : 25);
        if (i == 0) {
            scene.speaks(5, u"Carla"_s, 0, 1);
            scene.stopsSpeaking(12);
        } else if (i == 1) {
            scene.sharesDesktop(4);
            scene.closesDesktop(10);
        } else {
            scene.movie(3, Scene::Plays);
            scene.movie(8, Scene::Paused, 5);
            scene.movie(12, Scene::Plays, 5);
            scene.movie(16, Scene::Gone);
        }
    }
    return seminar;
}

/// Somebody who can't decide where to look.
class PlayedRecording : public ::testing::Test {
protected:
    // The files have to exist on the server before the viewer enters, so their making is awaited
    // first. The chat model is created after the entry, and its first message, which belongs to
    // second 0, shows that the recording has begun to play.
    PlayedRecording()
    {
        auto& library = client.seminar.library();
        library.add(u"streams"_s, recording());
        for (const char* file : {"anna", "ben", "carla", "desktop", "movie"}) {
            // The file for double speed holds the same recording in half the time: 25 s instead of
            // 50.
            for (const double speed : {1, 2})
                makeStream(service::RecordedSeminar::fileAt(QString::fromLatin1(file), speed), 50 / speed);
        }
        EXPECT_TRUE(waitFor([&] { return streamsToCome == 0; }));
        client.enter(u"streams"_s);
        chat = make<OndemandTextChatComponentModel>();
        EXPECT_TRUE(waitFor([&] { return !chat->messageCollection().empty(); }));
    }
    // Runs before the members are torn down, so the client still exists when the chat model lets
    // go.
    ~PlayedRecording() override { chat->destroy(); }

    /// Each has a height of its own.
    void makeStream(const QString& file, double seconds)
    {
        // The right side is evaluated before the new entry is inserted, so the first file gets 96,
        // the second 112 and the tenth 240. streamFault() can then tell from a picture's height
        // which file it comes from.
        const int height = heights[file] = 96 + 16 * static_cast<int>(heights.size());
        const service::TestMovie movie = {
            .width = 160, .height = height, .framesPerSecond = 10, .seconds = seconds, .title = file};
        // Counted before the making starts, so that an answer which comes at once brings the count
        // back to zero and not below it.
        ++streamsToCome;
        streams.emplace_back(server(), u"qbox/"_s + file, movie).make([this] { --streamsToCome; });
    }

    [[nodiscard]] service::RtmpApplication& server() { return client.seminar.server().application("recordings"); }
    [[nodiscard]] static OndemandTimelineManager& clock() { return *OndemandTimelineManager::getInstance(); }

    // Both ends are included: upTo(2) gives 0, 1 or 2.
    int upTo(int most) { return std::uniform_int_distribution(0, most)(random); }

    // What is wrong: empty when all is as it was at the clock's time
    [[nodiscard]] QString faults() const
    {
        using Models = VideoPlayModeManager;
        const int scene = clock().currentScene();
        // The clock counts milliseconds and may run a little past the end of the scene; beyond 20
        // s the expectation no longer changes.
        const double now = std::min(clock().currentTime() / 1000.0, sceneSeconds);
        QStringList faults;
        for (const auto model : {Models::presenterVideoModel, Models::speakerVideoModel, Models::sharingVideoModel,
                                 Models::movieVideoModel}) {
            const auto* due = std::ranges::find_if(shown, [&](const Shown& candidate) {
                return candidate.model == model && candidate.scene == scene && candidate.from <= now &&
                       now < candidate.until;
            });
            // Where no row is due, both a missing model and a model without a stream are right; a
            // stream that is left over is a fault.
            const auto stream = model() ? model()->ns() : nullptr;
            if (due == std::end(shown)) {
                if (stream)
                    faults += u"%1 s: a stream that is over"_s.arg(now);
            } else {
                const double passed = due->stands ? 0 : now - due->from;
                // Seconds of the recording become seconds of the file. The speaker of scene 0 at 8
                // s is at 1 + 3 = 4, which at double speed is second 2 of the shorter file.
                faults += streamFault(*model(), *due, (due->second + passed) / clock().playScale());
            }
        }
        // At 7.4 s the messages of the seconds 0 to 7 are there, which makes 8. At the end of the
        // scene this sum would ask for a 21st message that was never sent, so there only the
        // scene's number is checked.
        if (chat->messageCollection().size() != static_cast<std::size_t>(now) + 1 && now < sceneSeconds)
            faults += u"%1 messages"_s.arg(chat->messageCollection().size());
        else if (!chat->messageCollection().back()->message.startsWith(QString::number(scene)))
            faults += u"messages of another scene"_s;
        // streamFault() answers with an empty string when a stream is right, and those are no
        // faults.
        faults.removeAll({});
        // The board is drawn only when everything else fits, as this function is polled. At 9.5 s
        // of scene 2 the index is (2 + 1) % 3 = 0, so red is expected.
        if (faults.isEmpty() && boardColour() != std::array{Qt::red, Qt::green, Qt::blue}[(scene + (now >= 9)) % 3])
            faults += u"another page"_s;
        return faults.isEmpty() ? QString() : u"At %1:%2 "_s.arg(scene).arg(now) + faults.join(u", ");
    }

    [[nodiscard]] QString streamFault(const VideoComponentModel& model, const Shown& due, double second) const
    {
        // In seconds of the file, so at double speed it allows 5 s of the recording.
        constexpr double tolerance = 2.5;
        const QString file = service::RecordedSeminar::fileAt(QString::fromLatin1(due.file), clock().playScale());
        const auto stream = model.ns();
        if (!stream)
            return file + u" is missing"_s;
        if (std::abs(stream->time() - second) > tolerance)
            return u"%1 is at %2 s instead of %3"_s.arg(file).arg(stream->time()).arg(second);
        // The shared desktop has to be mute, while presenter, speaker and movie have to be
        // audible.
        const bool isHeard = due.model != VideoPlayModeManager::sharingVideoModel;
        if ((stream->volume() > 0) != isHeard)
            return file + u" is heard or not"_s;
        // A model that receives no video is right without a picture; its time and volume were
        // checked above.
        if (!model.receiveVideo())
            return {};
        const auto picture = stream->pictures()->picture();
        if (!picture)
            return file + u" has no picture"_s;
        // The position alone isn't enough: the stream may have arrived at the right time and still
        // show an old picture. The timestamp is taken as milliseconds.
        const double pictured = static_cast<double>(picture->frame().best_effort_timestamp) / 1000;
        if (picture->size().height() != heights.at(file) || std::abs(pictured - second) > tolerance)
            return u"%1 shows second %2 with a height of %3 instead of second %4"_s.arg(file)
                .arg(pictured)
                .arg(picture->size().height())
                .arg(second);
        return {};
    }

    [[nodiscard]] static QColor boardColour()
    {
        const auto board = WhiteboardStatusManager::getInstance()->mainViewPort();
        // The picture has the size that each page's shape was given, and the pixel lies near its
        // middle. On the white ground a board without a page matches none of the three colours.
        return drawToPicture(*board, {524, 393}, {.ground = Qt::white}).pixelColor(250, 190);
    }

    // Being right once could be chance while something is still under way, so the state is checked
    // again a random moment later. A failed assertion leaves only this function, and the calling
    // loop goes on.
    void expectNoFaultAfter(const QStringList& deeds)
    {
        const std::string done = deeds.join(u", ").toStdString();
        const auto stands = [&] { return waitFor([&] { return faults().isEmpty(); }, 3000); };
        ASSERT_TRUE(stands()) << faults().toStdString() << " after " << done;
        letPass(upTo(30));
        ASSERT_TRUE(stands()) << faults().toStdString() << " a while after " << done;
    }

    // What the viewer does, and what happens to him

    void setSpeed(double speed)
    {
        // Searches the tree depth first for the control panel and stops at the first. The speed is
        // then chosen through the panel's event, as a click on its button would do, so the panel
        // must be on the screen. A std::function is needed for the lambda to call itself.
        const std::function<std::shared_ptr<Node>(const Node&)> findBar = [&](const Node& parent) {
            std::shared_ptr<Node> found;
            for (int i = 0; i < parent.childCount() && !found; ++i) {
                const auto child = parent.childAt(i);
                found = std::dynamic_pointer_cast<OndemandControlPanelComponent>(child) ? child : findBar(*child);
            }
            return found;
        };
        findBar(*client.screen())
            ->dispatchEvent(make<ControlPanelEvent>(ControlPanelEvent::DID_CLICK_SPEED_BUTTON, speed));
    }

    // Reaches the connections that exist at the moment of the call. They stay open and merely
    // carry nothing, unlike a hang-up.
    void setLine(bool works)
    {
        for (const auto& peer : server().clients()) {
            if (works)
                peer->link().speakAgain();
            else
                peer->link().fallSilent();
        }
    }

    QString doSomething()
    {
        // At most 19 999, so a jump stays within the scene. It is drawn before the choice, whether
        // the chosen action uses it or not.
        const int ms = upTo(static_cast<int>(sceneSeconds) * 1000 - 1);
        switch (upTo(7)) {
        // Seeking has two of the eight numbers and so comes twice as often as each other action.
        case 0:
        case 1: clock().seek(ms); return u"seek to %1"_s.arg(ms);
        case 2: {
            const int scene = upTo(2);
            clock().changeScene(scene, ms);
            return u"chapter %1:%2"_s.arg(scene).arg(ms);
        }
        case 3: {
            const int speed = 1 + upTo(1);
            setSpeed(speed);
            return u"speed %1"_s.arg(speed);
        }
        case 4: clock().pause(); return u"pause"_s;
        case 5: clock().start(); return u"start"_s;
        case 6:
            Client::toBackground();
            letPass(upTo(50));
            Client::toForeground();
            return u"background"_s;
        default:
            setLine(false);
            letPass(upTo(1000));
            setLine(true);
            return u"no network"_s;
        }
    }

    // Declared first and so destroyed last: the streams below were made on its server.
    Viewer client;
    std::mt19937 random{7};  // failures must come back
    int streamsToCome = 0;
    std::map<QString, int> heights;
    // A list leaves its elements where they are while more are added, and the earlier ones may
    // still be in the making.
    std::list<service::RecordedMovie> streams;
    std::shared_ptr<OndemandTextChatComponentModel> chat;
};

TEST_F(PlayedRecording, standsWhereTheClockStandsWhateverIsDone)
{
    QStringList done;
    for (int i = 0; i < 200; ++i) {
        done += doSomething();
        // One action in three is followed by another without a check between them, so actions also
        // meet a player that hasn't settled. Their names gather in `done` until the next check.
        if (upTo(2) == 0)  // the next one follows at once
            continue;
        expectNoFaultAfter(std::exchange(done, {}));
    }
}

TEST_F(PlayedRecording, waitsForTheNetworkWhereverTheViewerGoes)
{
    const auto now = [] { return Schedule::instance().now(); };
    for (int i = 0; i < 8; ++i) {
        SCOPED_TRACE(i);
        // Close to the beginning, so that the scene can't simply run out while the network is
        // away.
        clock().changeScene(upTo(2), 1);
        const double lostAt = now();
        client.loseNetwork();
        letPass(10'000);
        client.play("the recordings hangs up");
        QStringList done;
        // One to four actions, as the loop also runs for 0.
        for (int more = upTo(3); more >= 0; --more) {
            done += doSomething();
            letPass(upTo(50));
        }
        letPass(1000);
        // Even if one of the actions was a start, the clock has to wait as long as nothing
        // arrives. Had it gone on, a seek to 19 999 would have reached the end of the scene within
        // the second that has just passed.
        EXPECT_FALSE(clock().isPlaying()) << done.join(u", ").toStdString();
        EXPECT_LT(clock().currentTime(), sceneSeconds * 1000) << done.join(u", ").toStdString();
        client.findNetwork();
        const double foundAt = now();
        expectNoFaultAfter(done);
        // As much time as the network was away, at least 10 000 + 1000, passes before the next
        // round takes it away again.
        letPass(foundAt - lostAt);
    }
}

}  // namespace
}  // namespace aulivo::testing
