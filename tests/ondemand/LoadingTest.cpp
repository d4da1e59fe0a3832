/*
 * Loads a recording of 26 files from a played server and checks that every page ends up in its
 * place, whichever way the files come. The loader asks for ten files with each getFsoDatas call
 * and falls back to reading them one by one where the call is refused. The tests change the
 * server's answers or the listed files, then let loading() log in and enter, and compare the
 * progress and the OndemandData singleton with what the fixture recorded.
 */
#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/loading/OndemandData.h"

namespace aulivo {
namespace {

class LoadingTest : public PlayedRecordingTest {
protected:
    // Together with video, scene, whiteboard and chat this makes the 26 files of the progress
    // texts. More than two calls' worth, so that the last call is a partial one.
    static constexpr int pageCount = 22;

    LoadingTest()
    {
        // Each page has its own image, a page change and a chat line at its own second, so a page
        // that slips into another place is noticed.
        auto& scene = seminar.scene(60);
        for (int page = 0; page < pageCount; ++page) {
            seminar.page(u"board/%1.jpg"_s.arg(page + 1));
            scene.turnsTo(page, page);
            scene.says(page, u"Ben"_s, QString::number(page));
        }
        service.library().add(u"long"_s, seminar);
        // Turns each progress event into text such as "10/26", so whole runs can be compared as
        // lists.
        progress.listenTo<OndemandLoadDataProgressEvent>(
            *OndemandCore::getInstance(), {OndemandLoadDataProgressEvent::DID_CHANGE_PROGRESS},
            [](OndemandLoadDataProgressEvent& event) { return u"%1/%2"_s.arg(event.loaded).arg(event.total); });
    }

    QString loading()
    {
        // Logs in each time, since the list of files comes with the settings and tests replace the
        // library's entry between two loadings.
        EXPECT_TRUE(logsIn(u"long"_s));
        return entering();
    }

    static void expectAll()
    {
        const auto recording = OndemandData::getInstance();
        EXPECT_EQ(recording->pageDataCollection.size(), std::size_t(pageCount));
        // Place 7 holds the eighth image because names count from 1. It lies behind page 3, which
        // some tests take away, so it would show "board/9.jpg" if the later pages had moved up.
        EXPECT_EQ(recording->pageDataCollection.at(7).meta.image, u"board/8.jpg"_s);
        EXPECT_EQ(recording->chatData.of(0).size(), std::size_t(pageCount));
        EXPECT_FALSE(Servers::center()->isConnected());
    }

    service::RecordedSeminar seminar;
    testing::Heard progress;
};

TEST_F(LoadingTest, readsTenFilesWithACall)
{
    EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    // Calls for 10, 10 and 6 files.
    EXPECT_EQ(progress, QStringList({"10/26", "20/26", "26/26"}));
    expectAll();
}

TEST_F(LoadingTest, readsOneByOneFromServersThatDoNotKnowTheCall)
{
    int calls = 0;
    auto& recordings = service.server().application("recordings");
    // Fetched before it is replaced, so that the new method can still pass calls on to the real
    // answer.
    const auto answer = recordings.method("getFsoDatas");
    recordings.setMethod("getFsoDatas", [&](service::RtmpPeer& client, const auto& arguments) -> Value {
        // Only the second call is refused, when ten files have already come. Progress then goes
        // from "10/26" to "1/26": the loader starts over one by one instead of going on at the
        // eleventh file.
        if (++calls == 2)
            throw service::Refusal{Value::record({{"code", "NetConnection.Call.Failed"}})};
        return answer(client, arguments);
    });
    EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    EXPECT_EQ(progress.front(), u"10/26"_s);
    EXPECT_EQ(progress.at(1), u"1/26"_s);
    EXPECT_EQ(progress.back(), u"26/26"_s);
    expectAll();
}

TEST_F(LoadingTest, waitsForFilesThatTheServerClearsFirst)
{
    // Refusing the call forces the way by single shared objects, the one on which clearing first
    // matters.
    service.play("the recordings refuses getFsoDatas with NO");
    service.play("the recordings clears objects before it sends them");
    EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    expectAll();
}

TEST_F(LoadingTest, keepsAPlaceForAPageWithoutData)
{
    // The round with the call has to come first, as the refusal played in the second isn't taken
    // back. An empty path is tried one by one and a path to a file that doesn't exist with the
    // call; either way place 3 stays, with an empty image.
    for (const bool isOneByOne : {false, true}) {
        auto settings = seminar.settings(u"long"_s);
        settings["fsoPath"]["page"][3].set("file", isOneByOne ? u""_s : u"files/long/lost"_s);
        service.library().add(u"long"_s, seminar, Value::record({{"fsoPath", settings["fsoPath"]}}));
        if (isOneByOne)
            service.play("the recordings refuses getFsoDatas with NO");
        EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
        EXPECT_EQ(OndemandData::getInstance()->pageDataCollection.at(3).meta.image, QString());
        expectAll();
    }
}

TEST_F(LoadingTest, takesFilesByTheirPlacesWhenTheServerCallsThemOtherwise)
{
    auto& recordings = service.server().application("recordings");
    const auto answer = recordings.method("getFsoDatas");
    recordings.setMethod("getFsoDatas", [&](service::RtmpPeer& client, const auto& arguments) {
        Value files = answer(client, arguments);
        // "long/page3" becomes "/long/page3", so no name fits what was asked for and only the
        // order of the answer is left to go by.
        for (int file = 0; file < files.size(); ++file)
            files[file].set("path", u'/' + files[file]["path"].toText());
        return files;
    });
    EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    expectAll();
}

/// Else each page that follows would show the next one's content.
TEST_F(LoadingTest, keepsAPlaceForAPageThatTheServerLeavesOut)
{
    auto& recordings = service.server().application("recordings");
    const auto answer = recordings.method("getFsoDatas");
    recordings.setMethod("getFsoDatas", [&](service::RtmpPeer& client, const auto& arguments) {
        auto files = Value::list();
        // The call that should bring page 3 answers with one file fewer, while the names still
        // fit. Here the order would mislead, so the names must decide.
        for (const Value& file : answer(client, arguments).items()) {
            if (file["path"] != Value("long/page3"))
                files.append(file);
        }
        return files;
    });
    EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    EXPECT_EQ(OndemandData::getInstance()->pageDataCollection.at(3).meta.image, QString());
    expectAll();
}

TEST_F(LoadingTest, goesOnWhateverElseTheServerTells)
{
    auto& recordings = service.server().application("recordings");
    // A status that belongs to no call, sent while an answer is awaited. It must count neither as
    // the answer nor as a failure.
    recordings.onCommand = [](service::RtmpPeer& client, const QString& command) {
        if (command == u"getFsoDatas")
            client.sendCommand(u"onStatus"_s, 0,
                               {nullptr, Value::record({{"level", "status"}, {"code", "NetConnection.Info.Note"}})});
    };
    EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    expectAll();
}

TEST_F(LoadingTest, needsNeitherPageChangesNorTitles)
{
    for (const bool isOneByOne : {false, true}) {
        auto files = seminar.settings(u"long"_s)["fsoPath"];
        // Empty lists still count as files that are done: the total stays 26 and is reached, also
        // when reading one by one.
        files.set("whiteboard", Value::list());
        files.set("scene", Value::list());
        service.library().add(u"long"_s, seminar, Value::record({{"fsoPath", files}}));
        if (isOneByOne)
            service.play("the recordings refuses getFsoDatas with NO");
        EXPECT_EQ(loading(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
        EXPECT_EQ(OndemandData::getInstance()->sceneData->title, QStringList("Scene 1"));
        EXPECT_EQ(progress.back(), u"26/26"_s);
        expectAll();
    }
}

TEST_F(LoadingTest, startsAfreshWhenTheRecordingIsEnteredAgain)
{
    ASSERT_TRUE(logsIn(u"long"_s));
    OndemandCore::getInstance()->run();
    // Waits until the first loading is really underway. Whatever it still delivers after the
    // second start would show up as extra entries in the progress.
    ASSERT_TRUE(testing::waitFor([&] { return !progress.isEmpty(); }));
    progress.clear();
    EXPECT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    EXPECT_EQ(progress, QStringList({"10/26", "20/26", "26/26"}));
    expectAll();
}

TEST_F(LoadingTest, failsWithoutAScene)
{
    // Three ways to lack a scene: a recording without any, a list of files without the usual
    // kinds, and that same list when the call is refused.
    service.library().add(u"long"_s, service::RecordedSeminar());
    EXPECT_EQ(loading(), OndemandLoadDataEvent::DID_ERROR);
    service.library().add(u"long"_s, seminar, Value::record({{"fsoPath", Value::record({{"a", 1}})}}));
    EXPECT_EQ(loading(), OndemandLoadDataEvent::DID_ERROR);
    service.play("the recordings refuses getFsoDatas with NO");
    EXPECT_EQ(loading(), OndemandLoadDataEvent::DID_ERROR);
    EXPECT_FALSE(Servers::center()->isConnected());
    EXPECT_TRUE(Servers::streaming()->isConnected());  // until somebody leaves
}

}  // namespace
}  // namespace aulivo
