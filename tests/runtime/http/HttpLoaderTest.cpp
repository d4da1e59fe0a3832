/*
 * Loads from servers on the loopback address and checks that a load announces one outcome:
 * complete, an I/O error or a security error. Fetch attaches its listeners, starts a load and
 * gathers the outcomes; the test then waits for them or lets a set time pass. The servers answer
 * by path and record the requests they get, so a test can also see what was sent. Host names,
 * their mapping and the package folder are settings outside the fixture, which it clears after
 * each test.
 */
#include "runtime/http/HttpLoader.h"

#include <gtest/gtest.h>

#include <QBuffer>
#include <QFile>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>

#include "runtime/event/ErrorEvent.h"
#include "runtime/files/Folders.h"
#include "runtime/http/PictureLoader.h"
#include "runtime/network/Hosts.h"
#include "runtime/time/Timer.h"
#include "service/http/HttpServer.h"
#include "service/net/TestCertificate.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::HttpResponse;
using testing::letPass;
using testing::waitFor;

// Begins to load as soon as it is built. Its listener holds a pointer to it, so it must stay where
// it is in memory; a list of them therefore holds unique pointers.
template <class Loader>
class Fetch {
public:
    explicit Fetch(const HttpRequest& request)
    {
        outcomes.listenTo(*loader, {HttpLoader::complete, ErrorEvent::ioError, ErrorEvent::securityError},
                          [this](const Event& event) {
                              errorText = event.value().isText() ? event.value().toText() : QString();
                              return event.type();
                          });
        loader->load(request);
        // An outcome has to come after load() returns, so that callers may still add listeners
        // then.
        EXPECT_TRUE(outcomes.isEmpty()) << "an outcome within the call";
    }

    QString outcome()
    {
        EXPECT_TRUE(waitFor([this] { return !outcomes.isEmpty(); }));
        // Gives a second outcome the chance to arrive. The two would be joined by a blank and
        // match neither expected word.
        letPass(0);
        return outcomes.join(u' ');
    }

    std::shared_ptr<Loader> loader = make<Loader>();
    testing::Heard outcomes;
    QString errorText;
};

class HttpLoaderTest : public ::testing::Test {
protected:
    // Runs even if an ASSERT leaves a test early. A mapping may refer to servers that end with the
    // test, so it must not stay behind.
    ~HttpLoaderTest() override
    {
        hosts::setMapping({});
        hosts::setNames({});
        folders::setPackage({});
    }

    service::HttpServer server;
};

TEST_F(HttpLoaderTest, sendsVariablesWhereTheMethodWantsThem)
{
    server.set("/", HttpResponse::text(QChar(0xFEFF) + u"ü"_s));
    HttpRequest request{
        server.url("/list?session_key=1"), HttpRequest::Method::Get, {{"X-WSSE", "a=\"b\""}}, {{"n", "a&b +ü"}}};
    Fetch<HttpLoader> get(request);
    EXPECT_EQ(get.outcome(), HttpLoader::complete);
    EXPECT_EQ(get.loader->text(), u"ü"_s);
    // The query that the address already has comes first. In the added variable & becomes %26, the
    // space %20 and + %2B, so its value can't break up the query.
    EXPECT_EQ(server.requests().back().query.toString(QUrl::FullyEncoded), u"session_key=1&n=a%26b%20%2B%C3%BC"_s);
    EXPECT_EQ(server.requests().back().headers["x-wsse"], "a=\"b\"");

    request.method = HttpRequest::Method::Post;
    EXPECT_EQ(Fetch<HttpLoader>(request).outcome(), HttpLoader::complete);
    const auto& post = server.requests().back();
    // With POST the variables move to the body, while the address keeps its own query.
    EXPECT_EQ(post.query.toString(), u"session_key=1"_s);
    EXPECT_EQ(post.body, "n=a%26b%20%2B%C3%BC");
}

TEST_F(HttpLoaderTest, tellsOneOutcomeAndNoSessionKey)
{
    // Once stopped, this server leaves an address at which nobody listens.
    service::HttpServer gone;
    const QString refused = gone.url("/");
    gone.stop();
    server.set("/error", HttpResponse::error(404));
    // Breaks off after 4 of 10 bytes; the part must not pass for the whole.
    server.set("/cut", {.body = "0123456789", .cutAfter = 4});
    server.set("/elsewhere", {.status = 302, .headers = {{"Location", "file:///etc/hostname"}}});
    struct Case {
        QString url;
        QString outcome;
    };
    // Trouble on the way is an I/O error. An address that may not be read is a security error,
    // whether it is asked for directly, reached by a redirect, climbs out of the assets or is
    // empty.
    const Case cases[] = {
        {server.url("/error?session_key=SECRET"), ErrorEvent::ioError},
        {server.url("/cut?session_key=SECRET"), ErrorEvent::ioError},
        {refused, ErrorEvent::ioError},
        {server.url("/elsewhere"), ErrorEvent::securityError},
        {"file:///etc/hostname", ErrorEvent::securityError},
        {"assets/../../../../../../etc/hostname", ErrorEvent::securityError},
        {"", ErrorEvent::securityError},
    };
    for (const Case& one : cases) {
        Fetch<HttpLoader> fetch({one.url});
        EXPECT_EQ(fetch.outcome(), one.outcome) << one.url.toStdString();
        EXPECT_FALSE(fetch.errorText.isEmpty()) << one.url.toStdString();
        // The error text may describe what failed, but must not carry the session key into a log
        // or a message.
        EXPECT_FALSE(fetch.errorText.contains(u"SECRET")) << fetch.errorText.toStdString();
    }
}

TEST_F(HttpLoaderTest, isSilentOnceAbandonedButStillAsks)
{
    // The delay keeps the answers away until the loaders have been closed, dropped or given
    // another request.
    server.set("/", {.body = "late", .delayMs = 20});
    Fetch<HttpLoader> closed({server.url("/closed")});
    closed.loader->close();
    Fetch<HttpLoader> dropped({server.url("/dropped")});
    dropped.loader.reset();
    Fetch<HttpLoader> replaced({server.url("/first")});
    replaced.loader->load({server.url("/second")});

    EXPECT_EQ(replaced.outcome(), HttpLoader::complete);
    // Four requests arrive, the three abandoned ones included: giving up silences the loader but
    // doesn't take the request back.
    EXPECT_TRUE(waitFor([&] { return server.requests().size() == 4; }));
    // Longer than the delay of 20 ms, so that a late answer would have been heard by now.
    letPass(60);
    EXPECT_EQ(replaced.outcomes.size(), 1);
    EXPECT_TRUE(closed.outcomes.isEmpty());
    EXPECT_TRUE(dropped.outcomes.isEmpty());
}

TEST_F(HttpLoaderTest, letsSilentServersBlockNobodyForLong)
{
    QImage pixel(1, 1, QImage::Format_RGB32);
    server.set("/silent", {.never = true});
    server.set("/picture", HttpResponse::picture(pixel));
    std::vector<std::unique_ptr<Fetch<PictureLoader>>> silent;
    for (int i = 0; i < 6; ++i)  // all that Qt keeps to one host
        silent.push_back(std::make_unique<Fetch<PictureLoader>>(HttpRequest{server.url("/silent")}));
    // Only when the six have reached the server are the connections taken, so that the next
    // request has to queue.
    ASSERT_TRUE(waitFor([&] { return server.requests().size() == silent.size(); }));
    Fetch<PictureLoader> waiting({server.url("/picture")});
    // At half the permitted silence nobody has given up. At the end of it the six fail, and the
    // waiting picture gets through without a further wait.
    letPass(HttpLimits::picture.silenceMs / 2);
    EXPECT_TRUE(silent.front()->outcomes.isEmpty());
    letPass(HttpLimits::picture.silenceMs / 2);
    for (const auto& fetch : silent)
        EXPECT_EQ(fetch->outcomes, QStringList{ErrorEvent::ioError});
    EXPECT_EQ(waiting.outcomes, QStringList{HttpLoader::complete}) << "one that was in the queue";
}

/// Somebody awaits something else first. Servers differ in what they make of the rest.
TEST_F(HttpLoaderTest, bringsWhatHasGivenWayWhole)
{
    // Blanks after the picture fill the file up to 200,000 bytes. At 50,000 bytes a second it
    // takes four seconds, long enough to be interrupted.
    const auto fileOf = [](const QColor& color) {
        QImage image(10, 10, QImage::Format_RGB32);
        image.fill(color);
        auto file = HttpResponse::picture(image);
        file.body.append(QByteArray(200'000 - file.body.size(), ' '));
        file.bytesPerSecond = 50'000;
        return file;
    };
    const HttpResponse old = fileOf(Qt::red);
    const HttpResponse changed = fileOf(Qt::blue);
    const auto isRest = [](const service::HttpRequest& request) { return !request.headers["range"].isEmpty(); };
    server.set("/same", old);
    // Ignores the range and sends another whole file. The red beginning kept so far must not be
    // joined to it: the blue file has to arrive complete.
    server.set("/changed", [&](const auto& request) { return isRest(request) ? changed : old; });
    server.set("/refused", [&](const auto& request) { return isRest(request) ? HttpResponse::error(416) : old; });
    // The end is exclusive here but inclusive in the header: 10 to 200,000 becomes "bytes
    // 10-199999/200000".
    const auto partOf = [&](qsizetype begin, qsizetype end) {
        HttpResponse part = old;
        part.status = 206;
        part.body = old.body.sliced(begin, end - begin);
        part.headers.emplace_back(
            "Content-Range", QStringLiteral("bytes %1-%2/%3").arg(begin).arg(end - 1).arg(old.body.size()).toLatin1());
        return part;
    };
    const auto begin = [](const service::HttpRequest& request) {
        // Cuts "bytes=" and the final dash from a header such as "bytes=50000-", which leaves
        // 50000.
        return request.headers["range"].sliced(6).chopped(1).toLongLong();
    };
    // Starts at byte 10 whatever was asked for, so its bytes don't fit behind those already kept.
    server.set("/elsewhere", [&](const auto& request) { return isRest(request) ? partOf(10, old.body.size()) : old; });
    // Begins at the right place but brings ten bytes and no more; the loader still has to arrive
    // at the whole file.
    server.set("/shorter", [&](const auto& request) {
        return isRest(request) ? partOf(begin(request), begin(request) + 10) : old;
    });
    server.set("/awaited", {.body = "late", .delayMs = 1000});
    const std::pair<const char*, const HttpResponse*> cases[] = {
        {"/same", &old}, {"/changed", &changed}, {"/refused", &old}, {"/elsewhere", &old}, {"/shorter", &old}};
    for (const auto& [path, expected] : cases) {
        SCOPED_TRACE(path);
        // The limit is exactly the size of the file, so kept bytes counted on top of a whole new
        // answer would exceed it.
        const auto loader = make<PictureLoader>(PictureLimits{.bytes = old.body.size()});
        testing::Heard outcomes(*loader, {HttpLoader::complete, ErrorEvent::ioError});
        loader->setUrgency(Urgency::Aside);
        loader->load({server.url(path)});
        // After one second part of the file is there. The awaited answer takes another second, so
        // 900 ms into it the picture is still held back with the bytes it has.
        letPass(1000);
        Fetch<HttpLoader> awaited({server.url("/awaited")});
        letPass(900);
        EXPECT_GT(loader->keptBytes(), 0);
        EXPECT_EQ(awaited.outcome(), HttpLoader::complete);
        EXPECT_TRUE(waitFor([&] { return !outcomes.isEmpty(); }));
        EXPECT_EQ(outcomes, QStringList(HttpLoader::complete));
        EXPECT_TRUE(loader->body() == expected->body);
    }
}

/// A web server whose answers never end: a million bytes follow each other, once the last ones have been dealt with.
class EndlessServer : public QTcpServer {
public:
    EndlessServer()
    {
        listen(QHostAddress::LocalHost);
        // The pointer turns null once the socket is deleted, and a closed socket takes no more.
        // What is counted is what write() accepted, not what has reached the loader.
        _next->addEventListener(Timer::timer, [this] {
            if (client && client->state() == QTcpSocket::ConnectedState)
                sent += client->write(QByteArray(1'000'000, 'x'));
        });
    }

    [[nodiscard]] QString url() const { return u"http://127.0.0.1:%1/"_s.arg(serverPort()); }

    QPointer<QTcpSocket> client;
    qint64 sent = 0;

protected:
    void incomingConnection(qintptr descriptor) override
    {
        client = new QTcpSocket(this);
        client->setSocketDescriptor(descriptor);
        connect(client, &QTcpSocket::readyRead, this, [this] {
            client->readAll();
            // No length is announced, so the answer would last as long as the connection.
            client->write("HTTP/1.1 200 OK\r\n\r\n");
            _next->start();
        });
    }

private:
    std::shared_ptr<Timer> _next = make<Timer>(1);
};

TEST_F(HttpLoaderTest, endsAnswersThatHaveNoEnd)
{
    EndlessServer endless;
    EXPECT_EQ(Fetch<PictureLoader>({endless.url()}).outcome(), ErrorEvent::ioError);
    // The margin allows for two more blocks of a million bytes that may be under way when the
    // loader gives up.
    EXPECT_LT(endless.sent, HttpLimits::picture.bytes + 2'000'000);
}

TEST_F(HttpLoaderTest, endsTheDownloadThatNobodyWaitsFor)
{
    EndlessServer endless;
    Fetch<HttpLoader> fetch({endless.url()});
    // The answer has to be flowing first: this is about ending a download, not about a request
    // that still waits.
    ASSERT_TRUE(waitFor([&] { return endless.sent > 0; }));
    fetch.loader->close();
    EXPECT_TRUE(waitFor([&] { return !endless.client || endless.client->state() != QTcpSocket::ConnectedState; }));
}

TEST_F(HttpLoaderTest, waitsOnlySoLongForAnEncryptedConnection)
{
    // Accepts the connection but doesn't take part in the encryption, so the limit on silence has
    // to cover the handshake as well.
    QTcpServer silent;
    ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
    Fetch<PictureLoader> fetch({u"https://127.0.0.1:%1/"_s.arg(silent.serverPort())});
    letPass(HttpLimits::picture.silenceMs);
    EXPECT_EQ(fetch.outcomes, QStringList{ErrorEvent::ioError});
}

TEST_F(HttpLoaderTest, findsTheAddressThatAnswers)
{
    // Takes the same port at another loopback address and drops what arrives, so an attempt there
    // is neither accepted nor refused.
    const auto silentAt = [this](const QString& address) {
        auto silent = std::make_unique<service::Listener>(server.port(), [](const auto&) {}, address);
        silent->dropPackets();
        return silent;
    };
    const auto first = silentAt("127.0.0.2");
    const auto second = silentAt("127.0.0.3");
    // The address that answers comes last, and the loader has one second to get past the two
    // silent ones.
    hosts::setNames({{"gate.test", {QHostAddress("127.0.0.2"), QHostAddress("127.0.0.3"), QHostAddress("127.0.0.1")}}});
    server.set("/", HttpResponse::text("x"));
    Fetch<HttpLoader> fetch({u"http://gate.test:%1/"_s.arg(server.port())});
    letPass(1000);
    EXPECT_EQ(fetch.outcomes, QStringList{HttpLoader::complete});

    // A name without addresses counts as unknown, and the error names the host.
    hosts::setNames({{"gate.test", {}}});
    Fetch<HttpLoader> unknown({"http://gate.test/"});
    EXPECT_EQ(unknown.outcome(), ErrorEvent::ioError);
    EXPECT_EQ(unknown.errorText, u"Host gate.test not found"_s);
}

TEST_F(HttpLoaderTest, worksInAnotherNetworkAfterTheFirstFailure)
{
    const HttpRequest request{server.url("/")};
    server.set("/", {.body = "x", .delayMs = 20});
    // The delay makes the two loads overlap, so that neither can simply take over the other's
    // connection.
    Fetch<HttpLoader> one(request);
    Fetch<HttpLoader> another(request);
    EXPECT_EQ(one.outcome() + another.outcome(), HttpLoader::complete + HttpLoader::complete);

    server.set("/", {.never = true});  // nor would the network that the device has left bring an answer
    service::HttpServer reachable;
    reachable.set("/", HttpResponse::text("x"));
    // Leads to the second server from now on, while the first stays silent. Success at the end
    // therefore shows that the request went out anew and not over an old connection.
    hosts::setMapping([&](const hosts::Address&) { return hosts::Address{"127.0.0.1", reachable.port()}; });
    Fetch<HttpLoader> lost(request);
    letPass(20'000);
    // What becomes of this load isn't checked; it just has to have met the silence.
    lost.loader->close();
    EXPECT_EQ(Fetch<HttpLoader>(request).outcome(), HttpLoader::complete);
}

TEST_F(HttpLoaderTest, mayBeDroppedAndUsedAgainFromItsOwnEvents)
{
    server.set("/", HttpResponse::text("x"));
    auto loader = make<HttpLoader>();
    int completions = 0;
    // The first completion starts another load from inside the event, and the second drops the
    // loader while its event is still being dispatched. Neither may disturb the dispatch.
    loader->addEventListener(HttpLoader::complete, [&] {
        if (++completions == 1)
            loader->load({server.url("/again")});
        else
            loader.reset();
    });
    loader->load({server.url("/")});
    EXPECT_TRUE(waitFor([&] { return !loader; }));
    EXPECT_EQ(completions, 2);
}

TEST_F(HttpLoaderTest, readsFilesThatComeWithTheClient)
{
    const QTemporaryDir folder;
    QDir(folder.path()).mkdir("assets");
    QFile file(folder.filePath("assets/a b.xml"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("<a/>");
    file.close();
    folders::setPackage(folder.path());

    // Method, headers and variables mean nothing to a file and must not get in the way. The blank
    // in the name is taken as it stands.
    Fetch<HttpLoader> fetch({"assets/a b.xml", HttpRequest::Method::Post, {{"pragma", "no-cache"}}, {{"a", "b"}}});
    EXPECT_EQ(fetch.outcome(), HttpLoader::complete);
    EXPECT_EQ(fetch.loader->text(), u"<a/>"_s);
    EXPECT_EQ(Fetch<HttpLoader>({"assets/missing.xml"}).outcome(), ErrorEvent::ioError);
}

TEST_F(HttpLoaderTest, refusesUnknownAuthorities)
{
    server.set("/", HttpResponse::text("secret"));
    EXPECT_EQ(Fetch<HttpLoader>({server.url("/", "https")}).outcome(), ErrorEvent::securityError);
    // The refusal has to come before the request is sent, so the server sees none.
    EXPECT_TRUE(server.requests().empty());
}

TEST_F(HttpLoaderTest, trustsOnlyCertificatesOfTheAskedHost)
{
    server.set("/", HttpResponse::text("secret"));
    service::TestCertificate::instance()->trust();
    EXPECT_EQ(Fetch<HttpLoader>({server.url("/", "https")}).outcome(), HttpLoader::complete);
    // Brings any host to this server, so that the name alone decides: the certificate holds for
    // localhost but not for the other name.
    hosts::setMapping([this](const hosts::Address&) { return hosts::Address{"127.0.0.1", server.port()}; });
    EXPECT_EQ(Fetch<HttpLoader>({"https://localhost"}).outcome(), HttpLoader::complete);
    // The server is told the name that was asked for, not the address it was mapped to.
    EXPECT_EQ(server.requests().back().headers["host"], "localhost");
    EXPECT_EQ(Fetch<HttpLoader>({"https://seminar.example"}).outcome(), ErrorEvent::securityError);
}

TEST_F(HttpLoaderTest, keepsLoginsFromOtherServers)
{
    service::HttpServer other;
    other.set("/", HttpResponse::text("x"));
    server.set("/", {.status = 302, .headers = {{"Location", other.url("/").toUtf8()}}});
    EXPECT_EQ(Fetch<HttpLoader>({server.url("/")}).outcome(), HttpLoader::complete);
    const HttpRequest withLogin{server.url("/"), HttpRequest::Method::Get, {{"Authorization", "Basic eDp5"}}};
    // The same redirect is followed without a login but refused with one. The other server has
    // counted one request in the end, so the login did not get there.
    EXPECT_EQ(Fetch<HttpLoader>(withLogin).outcome(), ErrorEvent::securityError);
    EXPECT_EQ(other.requests().size(), 1);
}

TEST_F(HttpLoaderTest, completesOnlyWithAWholePicture)
{
    QImage picture(30, 20, QImage::Format_RGB32);
    // Changing colours make the picture data long enough to be cut: the last 60 bytes of the PNG
    // hold its closing chunk and the end of its pixels.
    for (int x = 0; x < 30; ++x)
        for (int y = 0; y < 20; ++y)
            picture.setPixel(x, y, qRgb(x * 8, y * 12, x * y));
    const auto encoded = [&](const char* format) {
        QBuffer buffer;
        picture.save(&buffer, format);
        return buffer.data();
    };
    struct Case {
        QByteArray body;
        QString outcome;
    };
    // PNG and JPEG are taken when whole. BMP and SVG are refused although they are proper
    // pictures.
    const Case cases[] = {
        {encoded("png"), HttpLoader::complete},
        {encoded("jpg"), HttpLoader::complete},
        {encoded("png").chopped(60), ErrorEvent::ioError},
        {encoded("bmp"), ErrorEvent::ioError},
        {"<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>", ErrorEvent::ioError},
        {"", ErrorEvent::ioError},
    };
    for (const Case& one : cases) {
        server.set("/picture", {.body = one.body});
        Fetch<PictureLoader> fetch({server.url("/picture")});
        EXPECT_EQ(fetch.outcome(), one.outcome) << one.body.left(8).toStdString();
        if (one.outcome != HttpLoader::complete)
            continue;
        EXPECT_EQ(fetch.loader->picture().size(), picture.size());
        // The packed bytes stay available beside the unpacked picture.
        EXPECT_EQ(fetch.loader->body().size(), one.body.size());
    }
}

/// One colour packs to next to nothing.
QByteArray plainPicture(QSize size, const char* format, QImage::Format pixels = QImage::Format_RGB32)
{
    QImage picture(size, pixels);
    picture.fill(Qt::white);
    QBuffer buffer;
    picture.save(&buffer, format);
    return buffer.data();
}

TEST_F(HttpLoaderTest, unpacksPicturesNoLargerThanTheyAreShown)
{
    struct Case {
        QByteArray body;
        QSize shown;
        QSize unpacked;  // 0 × 0: it is refused
    };
    // The tighter side sets the scale: 5700 × 100 in 1280 × 720 shrinks to 1280 / 5700, which
    // makes the height 22. A side that would round to 0 stays at 1, small pictures aren't
    // enlarged, and an empty size sets no bound. The last one packs 600 million pixels and is
    // refused, however small it would be shown.
    const Case cases[] = {
        {plainPicture({5700, 5700}, "png"), {1280, 720}, {720, 720}},
        {plainPicture({5700, 100}, "jpg"), {1280, 720}, {1280, 22}},
        {plainPicture({5700, 1}, "png"), {100, 100}, {100, 1}},
        {plainPicture({300, 200}, "png"), {1280, 720}, {300, 200}},
        {plainPicture({5800, 5800}, "png"), {}, {5800, 5800}},  // more than Qt allows by itself
        {plainPicture({30'000, 20'000}, "png", QImage::Format_Mono), {1280, 720}, {0, 0}},
    };
    for (const Case& one : cases) {
        server.set("/picture", {.body = one.body});
        const auto loader = make<PictureLoader>(PictureLimits{.size = one.shown});
        testing::Heard outcome(*loader, {HttpLoader::complete, ErrorEvent::ioError});
        loader->load({server.url("/picture")});
        ASSERT_TRUE(waitFor([&] { return !outcome.isEmpty(); }));
        EXPECT_EQ(outcome.first(), one.unpacked.isEmpty() ? ErrorEvent::ioError : HttpLoader::complete);
        EXPECT_EQ(loader->picture().size(), one.unpacked);
    }
}

TEST_F(HttpLoaderTest, unpacksLargePicturesWhileOthersGoOn)
{
    server.set("/picture", {.body = plainPicture({3000, 2000}, "png")});
    Fetch<PictureLoader> fetch({server.url("/picture")});
    ASSERT_EQ(fetch.outcome(), HttpLoader::complete);
    const auto& loader = fetch.loader;
    // Listens after the first completion, so it hears of later unpacking alone.
    testing::Heard again(*loader, {PictureLoader::unpackedAgain});

    loader->releasePicture();
    loader->unpackAgain();
    // Right after the call there is no picture yet; the event tells when it can be used.
    EXPECT_TRUE(loader->picture().isNull()) << "nobody waits for it";
    EXPECT_TRUE(waitFor([&] { return !again.isEmpty(); }));
    EXPECT_EQ(loader->picture().size(), QSize(3000, 2000));

    loader->releasePicture();
    loader->unpackAgain();
    // A release while the unpacking is under way cancels it: no second event comes, and the
    // picture stays empty.
    loader->releasePicture();
    letPass(0);
    EXPECT_EQ(again.size(), 1) << "it isn't wanted any more";
    EXPECT_TRUE(loader->picture().isNull());
}

}  // namespace
}  // namespace aulivo
