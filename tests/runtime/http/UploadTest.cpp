/*
 * Uploads a real file from a temporary folder to an HTTP server within the test, then looks at
 * both sides: the event the upload ends in, and the multipart body that the server received. Final
 * events are gathered as text, while progress is kept apart so that its varying number of events
 * does not disturb the comparison. The remaining tests go through an error status, a broken
 * connection, a cancelled upload and a file that has vanished.
 */
#include "runtime/http/Upload.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"
#include "service/http/HttpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::HttpResponse;
using testing::waitFor;

class UploadTest : public ::testing::Test {
protected:
    UploadTest()
    {
        // The LocalFile member already exists by now, made from the path alone. This local QFile
        // closes when the constructor ends, so the content is on disk before a test begins.
        QFile onDisk(path);
        EXPECT_TRUE(onDisk.open(QFile::WriteOnly));
        onDisk.write(content);
        outcomes.listenTo(*upload,
                          {Upload::complete, Upload::httpStatus, ErrorEvent::ioError, ErrorEvent::securityError},
                          [](const Event& event) -> QString { return event.type() + u' ' + event.value().toText(); });
        upload->addEventListener(Upload::progress, [this](Event& event) { progress.push_back(event.value()); });
    }

    QString outcome()
    {
        EXPECT_TRUE(waitFor([this] { return !outcomes.isEmpty(); }));
        // A second final event would be added to the text by now, so comparing the whole of it
        // also proves that there was just one.
        testing::letPass(0);
        return outcomes.join(u'|');
    }

    // The order matters: the path is built from the folder and the file from the path, and members
    // are initialized as they are declared.
    QTemporaryDir folder;
    QString path = folder.filePath(u"a \"ü\".txt"_s);
    // Comes to 300,011 bytes, and its tail looks like the closing line of a multipart body, which
    // must not end the part early.
    QByteArray content = QByteArray(300'000, 'x') + "\r\n--end--\r\n";
    std::shared_ptr<LocalFile> file = make<LocalFile>(path);
    std::shared_ptr<Upload> upload = make<Upload>();
    std::vector<Value> progress;
    testing::Heard outcomes;
    service::HttpServer server;
};

TEST_F(UploadTest, sendsNameAndContentAndReturnsTheReply)
{
    server.set("/put", HttpResponse::xml("<r><status>1</status></r>"));
    EXPECT_EQ(file->size(), content.size());
    upload->send(file, server.url("/put?mode=upload"));
    EXPECT_EQ(outcome(), u"complete <r><status>1</status></r>"_s);
    const auto parts = server.requests().back().parts();
    ASSERT_EQ(parts.size(), 1);
    // The quotation marks would end the quoted file name in the header, so they travel as %22,
    // while the ü stays as it is.
    EXPECT_EQ(parts[0].fileName, u"a %22ü%22.txt"_s);
    EXPECT_EQ(parts[0].body, content);
    ASSERT_FALSE(progress.empty());
    EXPECT_EQ(progress.back()["sent"], progress.back()["total"]);
    // The total covers the multipart frame too, so it may exceed the size of the file.
    EXPECT_GE(progress.back()["total"].toNumber(), content.size());
}

TEST_F(UploadTest, reportsAnErrorStatusAsThatAlone)
{
    server.set("/put", HttpResponse::error(413));
    upload->send(file, server.url("/put"));
    EXPECT_EQ(outcome(), u"httpStatus 413"_s);
}

TEST_F(UploadTest, reportsABrokenConnection)
{
    server.set("/put", {.body = "0123456789", .cutAfter = 0});
    upload->send(file, server.url("/put"));
    EXPECT_TRUE(outcome().startsWith(ErrorEvent::ioError));
}

TEST_F(UploadTest, isSilentOnceCancelled)
{
    server.set("/put", HttpResponse::text("x"));
    upload->send(file, server.url("/put"));
    upload->cancel();
    testing::letPass(0);
    EXPECT_TRUE(outcomes.isEmpty());
}

TEST_F(UploadTest, refusesAFileThatCannotBeRead)
{
    QFile::remove(path);
    // The size comes from the disk at the time of asking, so a file removed after its LocalFile
    // was made is noticed. Sending it throws at once and does not wait to report by event.
    EXPECT_THROW((void)file->size(), Error);
    EXPECT_THROW(upload->send(file, server.url("/put")), Error);
}

}  // namespace
}  // namespace aulivo
