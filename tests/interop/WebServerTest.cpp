/*
 * curl runs as a program of its own against the played HTTP server and checks its encryption,
 * uploads, folder and planned faults. The tests set up the answers, then judge curl's exit code
 * and output, and for the upload also the request that the server has kept. With --fail an HTTP
 * status of 400 or more makes curl fail instead of printing the body.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "service/http/HttpServer.h"
#include "service/net/TestCertificate.h"
#include "support/MachineTime.h"
#include "support/Program.h"

namespace aulivo {
namespace {

using service::HttpRequest;
using service::HttpResponse;
using service::HttpServer;
using testing::Program;

/// curl asks the stand-in.
class WebServer : public ::testing::Test {
protected:
    testing::MachineTime time;
    HttpServer server;
};

TEST_F(WebServer, servesOverHttpsWithACertificateThatHolds)
{
    server.set("/greeting", [](const HttpRequest& request) {
        return HttpResponse::text(u"Hello "_s + request.query.queryItemValue("name"));
    });
    // curl is given this authority to check against, so the handshake fails if the certificate
    // isn't signed by it or doesn't fit the host.
    const auto authority = service::TestCertificate::instance()->authorityFile();
    Program curl("curl", {"-sS", "--fail", "--cacert", authority, server.url("/greeting?name=Ann", "https")});
    EXPECT_TRUE(curl.succeeds());
    EXPECT_EQ(curl.output(), "Hello Ann");
}

TEST_F(WebServer, takesUploadsAndServesNothingAboveItsFolder)
{
    QTemporaryDir folder;
    QFile file(folder.filePath("notes.txt"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    // The content imitates the line break and hyphens before a multipart boundary; a parser that
    // doesn't compare the whole boundary would cut it here.
    file.write("line\r\n--not a boundary\r\n");
    // Closing flushes the file, so that curl reads all of it.
    file.close();

    server.setFolder("/files", folder.path());
    server.set("/upload", HttpResponse::text("taken"));
    Program upload("curl", {"-sS", "--fail", "-F", "document=@" + file.fileName(), server.url("/upload")});
    ASSERT_TRUE(upload.succeeds()) << upload.output().toStdString();
    const auto parts = server.requests().back().parts();
    ASSERT_EQ(parts.size(), 1);
    EXPECT_EQ(parts[0].name, u"document"_s);
    EXPECT_EQ(parts[0].fileName, u"notes.txt"_s);
    EXPECT_EQ(parts[0].body, "line\r\n--not a boundary\r\n");

    Program download("curl", {"-sS", "--fail", server.url("/files/notes.txt")});
    EXPECT_TRUE(download.succeeds());
    EXPECT_EQ(download.output(), parts[0].body);
    // curl would resolve the dots itself before asking; --path-as-is makes them reach the server.
    Program escape("curl", {"-sS", "--fail", "--path-as-is", server.url("/files/../../../../../etc/passwd")});
    EXPECT_FALSE(escape.succeeds());
}

TEST_F(WebServer, disturbsAnswersOnDemand)
{
    // curl's exit code for a timeout. Below, 22 is an HTTP error under --fail, and 18 a body
    // shorter than announced.
    constexpr int hasLostPatience = 28;
    server.set("/", HttpResponse::text("0123456789"));
    struct Case {
        QString path;
        HttpResponse fault;
        int curlsError;
    };
    // The slow answer would take 10,000 / 200 = 50 s and the late one 60 s, both far beyond the
    // limit of 0.4 s.
    const Case cases[] = {
        {"/refused", HttpResponse::error(503), 22},
        {"/cut", {.body = "0123456789", .cutAfter = 4}, 18},
        {"/never", {.never = true}, hasLostPatience},
        {"/late", {.body = "0123456789", .delayMs = 60'000}, hasLostPatience},
        {"/slow", {.body = QByteArray(10'000, 'x'), .bytesPerSecond = 200}, hasLostPatience},
        {"/soon", {.body = "0123456789", .delayMs = 50}, 0},
    };
    server.disturb = [&](const HttpRequest& request, HttpResponse& response) {
        for (const auto& [path, fault, error] : cases) {
            if (path == request.path)
                response = fault;
        }
    };
    for (const auto& [path, fault, error] : cases) {
        // Only the cases that must time out get a limit, so a slow machine can't turn another one
        // into a timeout.
        const QString seconds = error == hasLostPatience ? "0.4" : "0";  // 0: it waits for ever
        Program curl("curl", {"-sS", "--fail", "--max-time", seconds, server.url(path)});
        EXPECT_EQ(curl.exitCode(), error) << path.toStdString() << ": " << curl.output().toStdString();
    }
}

}  // namespace
}  // namespace aulivo
