/*
 * Drives the file cabinet of a seminar that has been joined against a played server, and checks
 * both the events the model sends and the file list it ends up with. The starting files go into
 * the settings before the join, and the listener is attached after it, so nothing from the join is
 * counted. Uploads are answered by the web path "/cabinet", deletions by a gateway method that the
 * test supplies. Events and list are waited for separately, and each test ends by leaving the
 * seminar.
 */
#include "business/files/LiveFileCabinetModel.h"

#include <QTemporaryDir>

#include "business/files/FileCabinetDeleteEvent.h"
#include "business/files/FileCabinetUploadEvent.h"
#include "business/files/FileCabinetUploader.h"
#include "foundation/PlayedSeminarTest.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::waitFor;
using Sent = FileCabinetUploadEvent;
using Deleted = FileCabinetDeleteEvent;

class LiveFileCabinetModelTest : public testing::PlayedSeminarTest {
protected:
    // Needs to be the first step of a test, after any other settings: the names become part of the
    // settings that the join works with, and cabinet is null until then.
    void enter(const QStringList& names)
    {
        auto files = Value::list();
        for (const QString& name : names)
            files.append(Value::record({{"name", name}, {"file", "cabinet/" + name}, {"key", "key " + name}}));
        seminar.settings().set("filecabinetFiles", files);
        ASSERT_TRUE(joins());
        cabinet = LiveFileCabinetModel::getInstance();
        heard.listenTo(*cabinet, {Sent::SUCCESS, Sent::FILE_INVALID_ERROR, Sent::HTTP_ERROR, Deleted::ERROR,
                                  Deleted::ERROR_DELETING, Deleted::END});
    }
    // Joins the names with spaces in list order, so one comparison checks content, order and
    // duplicates together.
    [[nodiscard]] QString files() const
    {
        QStringList names;
        for (const auto& file : cabinet->files())
            names.append(file.name);
        return names.join(' ');
    }
    // Waits until enough events are there, then compares the whole list, so one event too many or
    // a wrong order fails as well. Taking empties the list, and the next call sees just what came
    // since.
    bool hears(const QStringList& news)
    {
        return waitFor([&] { return heard.size() >= news.size(); }) && heard.take() == news;
    }
    // Each call overwrites the same "plan.pdf": opening for writing truncates it, and resize gives
    // it the wanted length without writing any content.
    std::shared_ptr<LocalFile> file(qint64 size)
    {
        QFile written(folder.filePath("plan.pdf"));
        (void)written.open(QFile::WriteOnly);
        written.resize(size);
        return make<LocalFile>(written.fileName());
    }

    QTemporaryDir folder;
    std::shared_ptr<LiveFileCabinetModel> cabinet;
    Heard heard;
};

TEST_F(LiveFileCabinetModelTest, takesFilesThatTheServiceAccepts)
{
    // The ampersand would split the query in two if it went into the upload address unescaped; the
    // check below wants it back whole.
    seminar.settings().set("seminarId", "a&b");
    enter({});
    using Model = LiveFileCabinetModel;
    EXPECT_EQ(cabinet->uploadFile(file(FileCabinetUploader::FILE_UPLOAD_LIMIT + 1)), Model::ERROR_FILE_SIZE);
    // The largest size still allowed goes through the static check instead of an upload, because
    // the next hears wants exactly one SUCCESS. One byte more was refused above.
    EXPECT_EQ(Model::validateFile(file(FileCabinetUploader::FILE_UPLOAD_LIMIT)), Model::VALID_FILE);
    EXPECT_EQ(cabinet->uploadFile(make<LocalFile>(folder.filePath("missing"))), Model::ERROR_FILE_NOT_FOUND);

    EXPECT_EQ(cabinet->uploadFile(file(1000)), Model::VALID_FILE);
    EXPECT_TRUE(hears({Sent::SUCCESS}));
    EXPECT_TRUE(waitFor([&] { return files() == u"plan.pdf"; }));

    auto& site = seminar.server().web();
    const auto upload = std::ranges::find(site.requests(), u"/cabinet"_s, &service::HttpRequest::path);
    // Has to hold before upload is dereferenced, as the search returns the end when no request
    // went to "/cabinet".
    ASSERT_NE(upload, site.requests().end());
    EXPECT_EQ(upload->query.queryItemValue("seminar_id", QUrl::FullyDecoded), "a&b");
    // Both replies arrive as ordinary HTTP answers: one is well-formed but carries status 3, the
    // other isn't XML at all. Either way the file counts as invalid, which is told apart from the
    // failed request further down.
    for (const char* reply : {"<result><status>3</status></result>", "The disk is full."}) {
        site.set("/cabinet", service::HttpResponse::text(reply));
        cabinet->uploadFile(file(1000));
        EXPECT_TRUE(hears({Sent::FILE_INVALID_ERROR}));
    }
    site.set("/cabinet", service::HttpResponse::error(500));
    cabinet->uploadFile(file(1000));
    EXPECT_TRUE(hears({Sent::HTTP_ERROR}));
    // Three uploads have failed since the first one, and none of them left a second "plan.pdf" in
    // the list.
    EXPECT_EQ(files(), "plan.pdf");
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(LiveFileCabinetModelTest, deletesTheChosenFilesWhateverOthersDeleteMeanwhile)
{
    enter({"a", "b", "c", "d", "e"});
    bool isFirst = true;
    // Runs for each file to be deleted. The first request isn't answered until "a" has gone from
    // the list, which moves the others up by one place while the deletion is still under way.
    seminar.server().web().setMethod("FlashGateway.deleteCabinetFile", [&](const auto& arguments) -> Value {
        if (std::exchange(isFirst, false)) {
            seminar.play("the center broadcasts {\"method\": \"onDeleteFile\", \"result\": 0, \"to\": \"0\"}");
            EXPECT_TRUE(waitFor([&] { return files() == u"b c d e"; })) << "ahead of the answer";
        }
        if (arguments.at(1)["name"].toText() == u"c")
            throw service::Refusal{"It is open."};
        return nullptr;
    });
    // The positions mean b, d and c at the time of the call. Looked up again after "a" has gone,
    // position 1 would be c and position 3 would be e, so the choice has to be fixed at the start.
    cabinet->deleteFiles({1, 3, 2});
    // Comes while the first deletion is still running and is turned down with ERROR_DELETING, so
    // "e" stays.
    cabinet->deleteFiles({4});
    EXPECT_TRUE(hears({Deleted::ERROR_DELETING, Deleted::ERROR, Deleted::END}));
    // "a" went by the broadcast, b and d by request; c was refused and e was never asked for.
    EXPECT_TRUE(waitFor([&] { return files() == u"c e"; })) << files().toStdString();

    cabinet->deleteFiles({});
    // Read without waiting: with nothing to delete, END is sent during the call itself.
    EXPECT_EQ(heard.take(), QStringList(Deleted::END));
    EXPECT_TRUE(testing::Member::leave());
}

}  // namespace
}  // namespace aulivo
