/*
 * Checks the banners of a live room: how they are loaded, take turns, open their links and stay
 * within limits of memory and time. The fixture enters a played seminar, puts a
 * LiveBannerComponent on the stage and waits for its load event. After that the tests let time
 * pass and tell the banners apart by the color of single pixels. Settings and web answers have to
 * be prepared before open(), which starts the seminar and the loading.
 */
#include "app/WebBrowserFactory.h"
#include "components/LiveRoomTest.h"
#include "components/room/LiveBannerComponent.h"
#include "data/settings/LiveDefine.h"
#include "runtime/time/Schedule.h"
#include "support/Usage.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class NotedBrowser final : public IWebBrowser {
public:
    // Keeps a reference to the list, which must outlive the browser.
    explicit NotedBrowser(QStringList& shown) : IWebBrowser(Options{}), _shown(shown) {}
    void show(const QString& url) override { _shown.append(url); }
    void close() override {}

private:
    QStringList& _shown;
};

class BannerComponentTest : public testing::LiveRoomTest {
protected:
    ~BannerComponentTest() override
    {
        // The banners go before the member leaves and while the stage of the base class still
        // exists. A test may have left already, so leaving twice has to succeed.
        if (banners)
            banners->destroy();
        EXPECT_TRUE(testing::Member::leave());
    }
    void open()
    {
        enter();
        banners = make<LiveBannerComponent>();
        banners->containment = Containment::Uncontained;
        // Listening begins before the component is on the stage, so the load event cannot be
        // missed.
        loaded.listenTo(*banners, {BannerComponent::BANNERS_LOAD_COMPLETE});
        mobile.app->mainContainer()->addChild(banners);
        banners->setSize(300, 300);
    }
    [[nodiscard]] QColor at(QPoint place)
    {
        // A frame has to pass before the picture shows the current state. Each look therefore also
        // moves the time on a little.
        letPass(Schedule::frameMs);
        return mobile.stage->picture().pixelColor(place);
    }

    std::shared_ptr<LiveBannerComponent> banners;
    testing::Heard loaded;
    const QColor first{0x2B6CB0};
    const QColor second{0x2F855A};
};

TEST_F(BannerComponentTest, changesBetweenThoseThatCanBeHad)
{
    open();
    EXPECT_EQ(banners->length(), 3);
    ASSERT_TRUE(waitFor([this] { return !loaded.isEmpty(); }));
    // One of the three named banners cannot be loaded and is dropped from the count.
    EXPECT_EQ(banners->length(), 2);
    const QPoint middle(150, 120);
    EXPECT_EQ(at(middle), first);
    // The first banner leaves the top of the place free, while the second covers it, so this point
    // tells them apart.
    EXPECT_NE(at({150, 20}), first) << "as wide as the place, in its middle";
    letPass(5900);
    EXPECT_EQ(at(middle), first);
    // The change falls between 5.9 and 7.1 seconds. Another seven seconds lead from the second,
    // which is the last, back to the first.
    letPass(1200);
    EXPECT_EQ(at({150, 20}), second);
    letPass(7000);
    EXPECT_EQ(at(middle), first);
}

/// The last screen is still in view when the next seminar is opened, which forgets the settings of this one.
TEST_F(BannerComponentTest, changeOnWhileTheNextSeminarIsOpened)
{
    open();
    ASSERT_TRUE(waitFor([this] { return !loaded.isEmpty(); }));
    ASSERT_TRUE(testing::Member::leave());
    // From here on the banners must take turns without settings, as those are gone.
    LiveDefine::getInstance()->destroy();
    letPass(7100);
    EXPECT_EQ(at({150, 20}), second);
    letPass(7000);
    EXPECT_EQ(at({150, 120}), first);
}

TEST_F(BannerComponentTest, opensTheLinkOfTheShownOne)
{
    QStringList opened;
    WebBrowserFactory::setBrowserClass([&] { return make<NotedBrowser>(opened); });
    open();
    ASSERT_TRUE(waitFor([this] { return !loaded.isEmpty(); }));
    mobile.click(*banners);
    EXPECT_EQ(opened, QStringList("https://example.com/first"));
}

TEST_F(BannerComponentTest, takeLittleMemoryWhateverTheGatewayNames)
{
    constexpr qsizetype megabyte = 1024 * 1024;
    QImage white(1500, 1500, QImage::Format_RGB32);
    white.fill(Qt::white);
    auto& web = seminar.server().web();
    auto picture = service::HttpResponse::picture(white);
    web.set("/banners/huge.png", picture);
    // The blanks make the file more than 5 MB long without changing the image in front of them.
    // The huge picture was set before and stays small as a file.
    picture.body.append(QByteArray(5 * megabyte, ' '));
    web.set("/banners/long.png", picture);
    const auto banner = [this](const char* name) {
        return u"{\"file\": \"http://127.0.0.1:%1/banners/%2.png\"}"_s.arg(seminar.server().port()).arg(name);
    };
    // Of these 41 banners 30 are accepted, and the long one then fails to load, which leaves 29.
    const QStringList all = QStringList(banner("long")) + QStringList(40, banner("huge"));
    seminar.play(u"the setting bannerUrl is ["_s + all.join(u',') + u']');

    const testing::Usage before;
    open();
    EXPECT_EQ(banners->length(), 30);
    ASSERT_TRUE(waitFor([this] { return !loaded.isEmpty(); }));
    EXPECT_EQ(banners->length(), 29) << "one took more than its part";
    EXPECT_TRUE(waitFor([this] { return at({150, 150}) == QColor(Qt::white); }));
    // 1500 * 1500 pixels of 4 bytes are 9 MB, so 29 unpacked pictures would need about 261 MB. The
    // limit has room for four.
    EXPECT_LT(testing::Usage().heapBytes, before.heapBytes + 40 * megabyte) << "unpacked they have 9 MB each";
}

TEST_F(BannerComponentTest, doesNotWaitForeverForOne)
{
    // This picture is never answered. Loading must still end within 30 seconds, with the one
    // banner that arrived.
    seminar.server().web().set("/banners/high.png", {.never = true});
    open();
    EXPECT_FALSE(waitFor([this] { return !loaded.isEmpty(); }, 300));
    letPass(30'000);
    EXPECT_FALSE(loaded.isEmpty());
    EXPECT_EQ(banners->length(), 1);
}

}  // namespace
}  // namespace aulivo
