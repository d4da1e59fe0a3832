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
    explicit SilentSettings(QSemaphore& isAnswered) : _isAnswered(isAnswered) {}

    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& /*query*/) override
    {
        _isAnswered.acquire();
        _isAnswered.release();
        return {{QNetworkProxy::HttpProxy, QStringLiteral("proxy.test"), 3128}};
    }

private:
    QSemaphore& _isAnswered;
};

TEST(Proxies, areNotWaitedForWhenTheSettingsHang)
{
    const testing::MachineTime time;
    QSemaphore isAnswered;
    QNetworkProxyFactory::setApplicationProxyFactory(std::make_unique<SilentSettings>(isAnswered).release());
    const auto proxy = [] { return proxies::forConnection({QStringLiteral("seminar.test"), 443}); };
    QElapsedTimer clock;
    clock.start();
    for (int connection = 0; connection < 10; ++connection)
        EXPECT_EQ(proxy().type(), QNetworkProxy::NoProxy);
    EXPECT_LT(clock.elapsed(), 10'000);

    isAnswered.release();
    EXPECT_TRUE(testing::waitFor([&] { return proxy().hostName() == u"proxy.test"; }));
    QNetworkProxyFactory::setApplicationProxyFactory(nullptr);
}

}  // namespace
}  // namespace aulivo
