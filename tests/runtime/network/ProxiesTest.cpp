#include "runtime/network/Proxies.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QSemaphore>

#include "support/MachineTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// As of a company whose script for proxies lies on a server that doesn't always answer.
class SilentSettings final : public QNetworkProxyFactory {
public:
    SilentSettings(QSemaphore& questions, QSemaphore& answers) : _questions(questions), _answers(answers) {}

    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& /*query*/) override
    {
        _questions.release();
        _answers.acquire();
        return {{QNetworkProxy::HttpProxy, QStringLiteral("proxy.test"), 3128}};
    }

private:
    QSemaphore& _questions;
    QSemaphore& _answers;
};

class Proxies : public ::testing::Test {
protected:
    Proxies()
    {
        QNetworkProxyFactory::setApplicationProxyFactory(
            std::make_unique<SilentSettings>(questions, answers).release());
    }
    ~Proxies() override
    {
        answers.release(1000);
        EXPECT_TRUE(testing::waitFor([] { return proxy().hostName() == u"proxy.test"; }));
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
};

TEST_F(Proxies, areNotWaitedForWhenTheSettingsHang)
{
    const testing::MachineTime time;
    QElapsedTimer clock;
    clock.start();
    for (int connection = 0; connection < 10; ++connection)
        EXPECT_EQ(proxy().type(), QNetworkProxy::NoProxy);
    EXPECT_LT(clock.elapsed(), 10'000);

    clock.restart();
    for (int question = 1; question < 5; ++question) {
        answers.release();  // when nobody waits for it any more
        EXPECT_TRUE(testing::waitFor([&] { return ((void)proxy(), questions.available() > question); }));
    }
    EXPECT_LT(clock.elapsed(), 4'000);
}

/// Nobody gets out without it.
TEST_F(Proxies, areThoseToldLastWhileTheSettingsAreSlow)
{
    answers.release();
    EXPECT_EQ(proxy().hostName(), u"proxy.test");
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
    for (int question = 0; question < 5; ++question) {
        for (const QString& server : {u"seminar.test"_s, u"another.test"_s})
            EXPECT_EQ(proxy(server).hostName(), u"proxy.test") << qPrintable(server);
        answers.release();
    }
}

}  // namespace
}  // namespace aulivo
