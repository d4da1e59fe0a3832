/*
 * Checks which files are accepted for conversion, and the events that a conversion goes through.
 * The upload manager sends the file to the seminar's web server by HTTP, but the result comes
 * later as a call from the center, which convert() plays. Each event is written down as its type
 * and value in one line, so that the tests can compare whole sequences. Events without a value of
 * their own show -1.
 */
#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "foundation/PlayedSeminarTest.h"
#include "runtime/encoding/Json.h"
#include "whiteboard/input/DocumentConvertUtil.h"
#include "whiteboard/input/LiveWhiteboardUploadManager.h"
#include "whiteboard/input/LiveWhiteboardUploadManagerEvent.h"

namespace aulivo {
namespace {

using testing::waitFor;
using Told = LiveWhiteboardUploadManagerEvent;

// Sets the size without writing any content, which keeps files of 20 MiB cheap. The folder has to
// outlive the file.
std::shared_ptr<LocalFile> fileOf(const QTemporaryDir& folder, const QString& name, qint64 size = 10)
{
    QFile file(folder.filePath(name));
    EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.resize(size));
    return make<LocalFile>(file.fileName());
}

TEST(DocumentConvertUtilTest, takesWhatTheConverterCanRead)
{
    constexpr qint64 MiB = 1024 * 1024;
    struct Case {
        const char* name;
        qint64 size;
        int check;
    };
    // 100 is accepted, 200 the wrong type, 300 too large. The limits, 20 MiB for a PDF and 5 MiB
    // for a PNG, still belong to what is accepted: one byte more gives 300. Capitals in the ending
    // don't matter, but "pdf" without a dot is a name and no ending.
    const Case cases[] = {
        {"a.PDF", 20 * MiB, 100}, {"a.pdf", 20 * MiB + 1, 300},
        {"a.png", 5 * MiB, 100},  {"a.png", 5 * MiB + 1, 300},
        {"a.tif", 1, 200},        {"pdf", 1, 200},
    };
    const QTemporaryDir folder;
    for (const auto& [name, size, check] : cases)
        EXPECT_EQ(DocumentConvertUtil::validateFile(*fileOf(folder, name, size)), check) << name << ' ' << size;
    // A file that doesn't exist has a code of its own, although its ending would do.
    EXPECT_EQ(DocumentConvertUtil::validateFile(LocalFile(folder.filePath("gone.pdf"))), 400);
}

/// A member of a seminar whose converter answers as the test wants.
class UploadTest : public testing::PlayedSeminarTest {
protected:
    void enter(const service::HttpResponse& reply = {.body = "ok"})
    {
        // A space and an ampersand both have to be escaped in a query, so this id shows whether
        // that is done.
        seminar.settings().set("seminarId", "a b&c");
        seminar.server().web().set("/documents", reply);
        ASSERT_TRUE(joins());
        uploads = LiveWhiteboardUploadManager::getInstance();
        news.listenTo<Told>(
            *uploads,
            {Told::WILL_UPLOAD_CONVERT_FILE, Told::DID_CHANGE_CONVERT_FILE_PROGRESS, Told::WILL_COMPLETE_CONVERT_FILE,
             Told::DID_COMPLETE_CONVERT_FILE, Told::DID_ERROR_CONVERT_FILE, Told::DID_CANCELD_CONVERT_FILE},
            [this](const Told& event) {
                // Not every event carries a document; the latest one is kept for the test to look
                // at.
                if (event.data())
                    document = event.data();
                return event.type() + u' ' + event.value().toText();
            });
    }
    [[nodiscard]] bool hears(const QString& line) const
    {
        return waitFor([&] { return news.contains(line); });
    }
    void convert(const char* result)
    {
        seminar.play(u"the center calls receiveConvertedDocument with "_s + QString::fromUtf8(result));
    }

    // Must stay before the file, whose initializer creates it in this folder.
    QTemporaryDir folder;
    std::shared_ptr<LocalFile> file = fileOf(folder, "Plan.pdf");
    std::shared_ptr<LiveWhiteboardUploadManager> uploads;
    std::shared_ptr<PreuploadDocumentData> document;
    testing::Heard news;
};

TEST_F(UploadTest, makesPagesOfADocument)
{
    enter();
    uploads->requestConvertDocument(file);
    uploads->requestConvertDocument(file);  // one at a time
    // 50 is as far as it gets without the center; the rest follows from the result played below.
    ASSERT_TRUE(hears(u"didChangeConvertFileProgress 50"_s));
    const auto& requests = seminar.server().web().requests();
    const auto sent = std::ranges::find(requests, u"/documents"_s, &service::HttpRequest::path);
    ASSERT_NE(sent, requests.end());
    // Unescaped, the value would end at the ampersand and read "a b".
    EXPECT_EQ(sent->query.queryItemValue(u"seminar_id"_s, QUrl::FullyDecoded), u"a b&c"_s);

    // Two pages but one comment: the shorter list must not cost the second page.
    convert(R"({"code": 1, "path": ["x/1", "x/2"], "comment": ["One"]})");
    ASSERT_TRUE(hears(u"didCompleteConvertFile -1"_s));
    // The whole sequence, in order. A second "willUploadConvertFile" would show that the repeated
    // request had been taken up.
    EXPECT_EQ(news, QStringList({u"willUploadConvertFile -1"_s, u"didChangeConvertFileProgress 20"_s,
                                 u"didChangeConvertFileProgress 50"_s, u"didChangeConvertFileProgress 90"_s,
                                 u"willCompleteConvertFile -1"_s, u"didChangeConvertFileProgress 100"_s,
                                 u"didCompleteConvertFile -1"_s}));
    EXPECT_EQ(document->name, u"Plan.pdf"_s);
    ASSERT_EQ(document->files.size(), 2);
    // The result names pages without an ending; "x/2" becomes the picture "x/2.jpg".
    EXPECT_TRUE(document->files[1].imageURL.endsWith(u"/x/2.jpg"_s));
    EXPECT_FALSE(uploads->uploadingFile());
}

TEST_F(UploadTest, tellsWhatWentWrong)
{
    enter();
    uploads->requestConvertDocument(fileOf(folder, "Plan.txt"));
    // Refused within the call and before any "willUploadConvertFile", so there is nothing to wait
    // for.
    EXPECT_EQ(news.take(), QStringList(u"didErrorConvertFile 200"_s));
    uploads->requestConvertDocument(file);
    // A negative code from the center is passed on as it is, while a failed HTTP request below
    // gives -9999. After either, the next request is accepted.
    convert(R"({"code": -2100})");
    EXPECT_TRUE(hears(u"didErrorConvertFile -2100"_s));

    news.clear();
    seminar.server().web().set("/documents", {.status = 500});
    uploads->requestConvertDocument(file);
    EXPECT_TRUE(hears(u"didErrorConvertFile -9999"_s));

    news.clear();
    uploads->requestCancelConvertDocument();
    EXPECT_TRUE(server("center").calls("onCancelConvertDocument").empty()) << "nothing was under way";
    uploads->requestConvertDocument(file);
    uploads->requestCancelConvertDocument();
    // Counts the calls of both cancellations, so one sent by the first would show here too.
    EXPECT_TRUE(waitFor([this] { return server("center").calls("onCancelConvertDocument").size() == 1; }));
    EXPECT_EQ(news.back(), u"didCanceldConvertFile -1"_s);
    uploads->requestConvertDocument(file);
    // The first two events come within the call; the server's answer can't have arrived yet, so 20
    // is the last.
    EXPECT_EQ(news.back(), u"didChangeConvertFileProgress 20"_s) << "free for the next one";
}

}  // namespace
}  // namespace aulivo
