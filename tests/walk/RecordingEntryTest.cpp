/*
 * Enters a recorded seminar or a document and checks what stays behind on the screen and at the
 * servers. The fixture's constructor fills the library, then a test usually plays a script that
 * slows a server, opens the content and starts it. Leaving is judged at the server by its number
 * of connected clients, since the client's screen alone wouldn't show a forgotten connection. The
 * last test is about playback: it feeds size events to the seats by hand and looks at the
 * resolution button.
 */
#include <gtest/gtest.h>

#include "components/video/OndemandPresenterSeatComponent.h"
#include "components/video/OndemandSharingSeatComponent.h"
#include "components/video/UserVideo.h"
#include "components/video/VideoSizeChangeEvent.h"
#include "mobile/controls.h"
#include "screens/contents/DocumentScreen.h"
#include "screens/contents/OndemandScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

class RecordingEntry : public ::testing::Test {
protected:
    RecordingEntry()
    {
        service::RecordedSeminar seminar;
        seminar.presenter = {{"anna", 60}};
        seminar.resolutions = {360, 240};
        auto& scene = seminar.scene(60, u"Opening"_s);
        scene.presents(0, u"Anna"_s);
        const QString longText(20'000, u'x');  // takes a while on a slow line
        scene.says(1, u"Anna"_s, longText);
        client.seminar.library().add(u"recording"_s, seminar);
        client.seminar.library().add(u"onCdn"_s, seminar,
                                     Value::record({{"streamFmsAddress", "127.0.0.1"},
                                                    {"streamApplicationName", "recordings"},
                                                    {"streamInstanceName", "cdn"}}));
        // A seminar without content still lets the client connect, but ends in a question instead
        // of a room, which leavesTheServers has to answer.
        client.seminar.library().add(u"broken"_s, service::RecordedSeminar());
        client.seminar.library().addDocument(u"document"_s, Value::list({Value::record({{"text", longText}})}),
                                             Value::list());
    }

    void open(const QString& content)
    {
        client.openContent(content);
        client.start();
    }

    [[nodiscard]] int connections(const QString& server)
    {
        return client.seminar.server().application(server).connectedClients();
    }

    Guest client;
};

struct End {
    const char* content;
    const char* script;
};

// GoogleTest finds this by the namespace of its argument, so it must stay beside End; without it a
// failing case would be printed as raw bytes.
void PrintTo(const End& end, std::ostream* out)
{
    *out << end.content << ", " << end.script;
}

class EntryWithoutARoom : public RecordingEntry, public ::testing::WithParamInterface<End> {};

/// Else it keeps a place in a room that may be full for others.
TEST_P(EntryWithoutARoom, leavesTheServers)
{
    const QString content = GetParam().content;
    const QString server = content == u"document"_s ? u"documents"_s : u"recordings"_s;
    // The script comes before the content is opened, so the server is already slow when the client
    // connects.
    client.play(GetParam().script);
    open(content);
    // Without this wait the last check could pass before anything had connected, as the count
    // begins at zero.
    ASSERT_TRUE(waitFor([&] { return connections(server) > 0; }));
    letPass(500);
    ASSERT_FALSE(client.isAt<OndemandScreen>() || client.isAt<DocumentScreen>());
    if (Client::asks())
        client.answer();  // its data can't be read
    else
        client.pressBack();
    EXPECT_TRUE(waitFor([&] { return connections(server) == 0; }));
}

INSTANTIATE_TEST_SUITE_P(Contents, EntryWithoutARoom,
                         ::testing::Values(End{"recording", "the recordings slows down at getFsoDatas"},
                                           End{"broken", ""}, End{"document", "the documents slows down at connect"}));

TEST_F(RecordingEntry, beginsAnewAtOnce)
{
    client.play("the recordings slows down at getFsoDatas");
    open(u"recording"_s);
    ASSERT_TRUE(waitFor([&] { return connections(u"recordings"_s) > 0; }));
    letPass(500);
    client.pressBack();
    // The server recovers only after the user has gone back, so the first try is cut off halfway
    // and the second runs freely.
    client.play("the recordings recovers");
    client.tap(SkinConst::DetailViewingButtonSkin());
    EXPECT_TRUE(waitFor([&] { return client.isAt<OndemandScreen>(); }));
    letPass(500);
    EXPECT_TRUE(client.isAt<OndemandScreen>() && !Client::asks()) << "the first try's end reached it";
}

/// Which resolution plays is told of the presenter's stream, not of a desktop or movie beside it.
TEST_F(RecordingEntry, offersTheResolutionsOfThePresenter)
{
    open(u"onCdn"_s);
    Client::await("the room", [&] { return client.isAt<OndemandScreen>(); });
    letPass(600);
    // Stands in for a stream that reports its size: 360 gives a 360 by 360 picture, for which the
    // button of 360p is expected.
    const auto changeSize = [&](const Node& seat, int height) {
        findVisible<UserVideo>(seat)->dispatchEvent(
            make<VideoSizeChangeEvent>(VideoSizeChangeEvent::CHANGE, QSize(height, height)));
    };
    const auto presenter = findVisible<OndemandPresenterSeatComponent>(Client::shown());
    ASSERT_TRUE(presenter);
    changeSize(*presenter, 360);
    client.tap(SkinConst::CameraButtonSkin());
    EXPECT_TRUE(waitFor([&] { return client.shows(SkinConst::AbrAuto360pButtonSkin()); }));
    // The second seat sits beside the presenter's under the same parent; its 720 must leave the
    // button at 360p.
    const auto desktop = make<OndemandSharingSeatComponent>();
    presenter->parent()->addChild(desktop);
    changeSize(*desktop, 720);
    EXPECT_TRUE(client.shows(SkinConst::AbrAuto360pButtonSkin()));
    desktop->destroy();
}

}  // namespace
}  // namespace aulivo::testing
