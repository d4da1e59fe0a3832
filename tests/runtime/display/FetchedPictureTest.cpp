/*
 * Loads a small picture from a local server and watches what FetchedPicture tells its listeners
 * and shows in between. Loading runs beside the test: load() returns at once, and the outcome
 * comes later as one event, complete or ioError. Until then, after a failure and after unload()
 * the picture has to be empty.
 */
#include "runtime/display/FetchedPicture.h"

#include <gtest/gtest.h>

#include <QBuffer>

#include "runtime/display/Stage.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/PictureLoader.h"
#include "runtime/object/Error.h"
#include "service/http/HttpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class FetchedPictureTest : public ::testing::Test {
protected:
    FetchedPictureTest()
    {
        QImage pixels(30, 20, QImage::Format_RGB32);
        pixels.fill(Qt::green);
        QBuffer buffer;
        pixels.save(&buffer, "png");
        // The encoded bytes are kept, since totalBytes() is compared with their number and not
        // with that of the pixels.
        body = buffer.data();
        server.set("/picture", {.body = body});
        outcomes.listenTo(*picture, {PictureLoader::complete, ErrorEvent::ioError}, [this](const Event& event) {
            // Listeners must see the picture itself as the target, not some part inside it that
            // does the loading.
            EXPECT_EQ(event.target(), picture);
            return event.type();
        });
    }

    QByteArray body;
    service::HttpServer server;
    std::shared_ptr<FetchedPicture> picture = make<FetchedPicture>();
    // Declared last and so destroyed first, while the picture it listens to still exists.
    testing::Heard outcomes;
};

TEST_F(FetchedPictureTest, showsWhatItFetches)
{
    picture->load({server.url("/picture")});
    EXPECT_TRUE(picture->naturalSize().isEmpty());
    ASSERT_TRUE(waitFor([&] { return !outcomes.isEmpty(); }));
    EXPECT_EQ(outcomes, QStringList(PictureLoader::complete));
    EXPECT_EQ(picture->naturalSize(), QSize(30, 20));
    EXPECT_EQ(picture->totalBytes(), body.size());
    EXPECT_EQ(picture->height(), 20);
    // The far corner shows that the whole picture is painted, not just its beginning.
    EXPECT_EQ(drawToPicture(*picture, {30, 20}).pixelColor(29, 19), QColor(Qt::green));

    picture->load({server.url("/missing")});
    EXPECT_EQ(picture->width(), 0) << "the old picture must not pass for the new one";
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    EXPECT_EQ(outcomes.last(), ErrorEvent::ioError);
    EXPECT_TRUE(picture->naturalSize().isEmpty());
}

TEST_F(FetchedPictureTest, isSilentOnceUnloaded)
{
    picture->load({server.url("/picture")});
    picture->unload();
    letPass(0);
    EXPECT_TRUE(outcomes.isEmpty());
    EXPECT_EQ(picture->width(), 0);
}

TEST_F(FetchedPictureTest, keepsItsContent)
{
    const auto content = picture->childAt(0);
    ASSERT_TRUE(content);
    // The content can be lost in two ways, by removing it or by adding it elsewhere, since a node
    // has only one parent. Both must be refused and leave the parent as it was.
    EXPECT_THROW(picture->removeChild(content.get()), Error);
    EXPECT_THROW(make<Node>()->addChild(content), Error);
    EXPECT_EQ(content->parent(), picture.get());
}

}  // namespace
}  // namespace aulivo
