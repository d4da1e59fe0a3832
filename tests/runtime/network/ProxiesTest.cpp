#include "runtime/network/Proxies.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QSemaphore>

#include "support/MachineTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// As of a company whose script for proxies lies on a server that doesn't answer, from home.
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

TEST(Proxies, areNotWaitedForWhenTheSettingsHang)
{
    const testing::MachineTime time;
    QSemaphore questions;
    QSemaphore answers;
    QNetworkProxyFactory::setApplicationProxyFactory(std::make_unique<SilentSettings>(questions, answers).release());
    const auto proxy = [] { return proxies::forConnection({QStringLiteral("seminar.test"), 443}); };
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

    answers.release(1000);
    EXPECT_TRUE(testing::waitFor([&] { return proxy().hostName() == u"proxy.test"; }));
    QNetworkProxyFactory::setApplicationProxyFactory(nullptr);
}

}  // namespace
}  // namespace aulivo
