/*
 * Checks how the client finds its proxy when the settings of the system answer late or not at all.
 * The fixture installs a factory whose queries hang until the test releases a semaphore, so a test
 * decides when an answer comes and can count the questions. Some tests ask proxies::forConnection
 * directly, the last ones send a request through HttpLoader.
 */
#include "runtime/network/Proxies.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QSemaphore>

#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpLoader.h"
#include "service/http/HttpServer.h"
#include "service/net/Listener.h"
#include "support/MachineTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// As of a company whose script for proxies lies on a server that doesn't always answer.
class SilentSettings final : public QNetworkProxyFactory {
public:
    SilentSettings(QSemaphore& questions, QSemaphore& answers, const QNetworkProxy& proxy)
        : _questions(questions), _answers(answers), _proxy(proxy)
    {
    }

    // Counts the question before it blocks, so a test sees that somebody is waiting. The proxy is
    // read after the answer has been released, so a test can still change it until then.
    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& /*query*/) override
    {
        _questions.release();
        _answers.acquire();
        return {_proxy};
    }

private:
    QSemaphore& _questions;
    QSemaphore& _answers;
    const QNetworkProxy& _proxy;
};

class Proxies : public ::testing::Test {
protected:
    Proxies()
    {
        // Qt takes ownership of the factory and deletes it when another one is set, hence the
        // release().
        QNetworkProxyFactory::setApplicationProxyFactory(
            std::make_unique<SilentSettings>(questions, answers, named).release());
    }
    ~Proxies() override
    {
        const testing::MachineTime time;
        // Queries may still hang and use the semaphores of this fixture. A thousand answers let
        // them through, and the wait for the named proxy shows that answers arrive again before
        // the members are destroyed.
        answers.release(1000);
        EXPECT_TRUE(testing::waitFor([this] { return proxy().hostName() == named.hostName(); }));
        QNetworkProxyFactory::setApplicationProxyFactory(nullptr);
        // Nor do other tests hear of it
        EXPECT_TRUE(testing::waitFor([] { return proxy().type() == QNetworkProxy::NoProxy; }));
    }

    static QNetworkProxy proxy(const QString& server = QStringLiteral("seminar.test"))
    {
        return proxies::forConnection({server, 443});
    }

    QSemaphore questions;
    QSemaphore answers;
    QNetworkProxy named{QNetworkProxy::HttpProxy, QStringLiteral("proxy.test"), 3128};
};

TEST_F(Proxies, areNotWaitedForWhenTheSettingsHang)
{
    const testing::MachineTime time;
    QElapsedTimer clock;
    clock.start();
    // No answer has been released yet, so each call has to give up by itself. Ten of them have
    // less than 10 s together, which is under a second for one on average.
    for (int connection = 0; connection < 10; ++connection)
        EXPECT_EQ(proxy().type(), QNetworkProxy::NoProxy);
    EXPECT_LT(clock.elapsed(), 10'000);

    clock.restart();
    // Nothing takes from questions, so its count is the number of queries so far. Each released
    // answer ends a query that hangs, and further calls must lead to a new one: the first round
    // waits for a count above 1, the last for one above 4.
    for (int question = 1; question < 5; ++question) {
        answers.release();  // when nobody waits for it any more
        EXPECT_TRUE(testing::waitFor([&] { return ((void)proxy(), questions.available() > question); }));
    }
    EXPECT_LT(clock.elapsed(), 4'000);
}

/// Nobody gets out without it.
TEST_F(Proxies, areThoseToldLastWhileTheSettingsAreSlow)
{
    // This answer lies ready before the first question, which therefore gets through. Later
    // questions find none and hang.
    answers.release();
    EXPECT_EQ(proxy().hostName(), u"proxy.test");
    // The settings have told nothing about another.test yet, but the proxy told for seminar.test
    // holds for it too.
    for (const QString& server : {u"seminar.test"_s, u"another.test"_s})
        EXPECT_EQ(proxy(server).hostName(), u"proxy.test") << qPrintable(server);
    testing::letPass(20'000);
    EXPECT_EQ(proxy().type(), QNetworkProxy::NoProxy) << "the client has moved to where there is no such proxy";
}

TEST_F(Proxies, areUsedAlsoWhenEachAnswerIsLate)
{
    const testing::MachineTime time;
    EXPECT_EQ(proxy().type(), QNetworkProxy::NoProxy) << "the first one took long";
    answers.release();
    EXPECT_TRUE(testing::waitFor([&] { return proxy().hostName() == u"proxy.test"; }));
    // Each round releases its answer after its two calls, so these have to do with what was told
    // before.
    for (int question = 0; question < 5; ++question) {
        for (const QString& server : {u"seminar.test"_s, u"another.test"_s})
            EXPECT_EQ(proxy(server).hostName(), u"proxy.test") << qPrintable(server);
        answers.release();
    }
}

/// Without it, who has just started the client wouldn't get in.
TEST_F(Proxies, areUsedByTheFirstRequestThoughTheyAreToldLate)
{
    const testing::MachineTime time;
    QByteArray heard;
    std::shared_ptr<service::Link> client;
    // Plays the proxy. The link is kept in client so that it outlives this handler, and what
    // arrives is collected.
    const service::Listener place(0, [&](const auto& link) {
        client = link;
        client->onBytes = [&](const QByteArray& bytes) { heard += bytes; };
    });
    // Happens before an answer is released, so the settings will name the listener of this test.
    named = {QNetworkProxy::HttpProxy, service::Listener::thisMachine, place.port()};
    bool hasFailed = false;
    const auto loader = make<HttpLoader>();
    loader->addEventListener(ErrorEvent::ioError, [&] { hasFailed = true; });
    loader->load({.url = u"http://seminar.test/info"_s});
    answers.release();
    // An empty line ends the head of an HTTP request. An error ends the wait too, and the next
    // check then fails.
    EXPECT_TRUE(testing::waitFor([&] { return hasFailed || heard.contains("\r\n\r\n"); }));
    // A client sends the full address in the first line to a proxy, but just the path to the
    // server itself.
    EXPECT_TRUE(heard.startsWith("GET http://seminar.test/info HTTP"));
}

TEST_F(Proxies, holdUpTheFirstRequestForSecondsAtMostAndNothingElse)
{
    service::HttpServer server;
    server.set("/", service::HttpResponse::text(u"here"_s));
    const auto loader = make<HttpLoader>();
    QElapsedTimer clock;
    clock.start();
    loader->load({.url = server.url("/")});
    EXPECT_LT(clock.elapsed(), 1500);
    EXPECT_TRUE(testing::waitFor([&] { return loader->text() == u"here"; }, 9000));
}

}  // namespace
}  // namespace aulivo
