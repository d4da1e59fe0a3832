/*
 * Checks that a SharedObject holds the same contents as its counterpart on an RtmpServer, in both
 * AMF encodings. Each test changes the server's object and reads the client's, mostly by writing
 * its data as JSON at each sync event, so that the list of texts shows every state a listener got
 * to see. A connection has to stand before the object is connected to it, and listeners are added
 * before that, so that the first sync is not missed.
 */
#include "runtime/rtmp/SharedObject.h"

#include <gtest/gtest.h>

#include "runtime/encoding/Json.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

TEST(SharedObject, followsTheServerUntilItIsClosed)
{
    service::RtmpServer server;
    auto& kept = server.application("room").sharedObject("files/log");
    const QString longText(200'000, u'x');
    kept.set({{"list", Value::list({1, "a"})}, {"text", longText}});

    for (const AmfVersion version : {AmfVersion::Amf0, AmfVersion::Amf3}) {
        const auto connection = make<RtmpConnection>();
        connection->setObjectEncoding(version);
        connection->connect(server.uri("room"));
        ASSERT_TRUE(waitFor([&] { return connection->isConnected(); }));

        testing::Heard contents;
        const auto object = make<SharedObject>("files/log", true);
        // The long text is shortened to keep the comparison readable, though it still has to
        // arrive whole to be replaced.
        contents.listenTo(*object, {SharedObject::sync},
                          [&](const Event&) { return json::write(object->data()).replace(longText, "…"); });
        object->connect(connection);
        ASSERT_TRUE(waitFor([&] { return !contents.isEmpty(); }));
        // Two values set together make one sync, not two. With the first contents, the removal and
        // the clearing, that makes four.
        kept.set({{"list", nullptr}, {"more", 1}});
        kept.remove("text");
        kept.clear();
        ASSERT_TRUE(waitFor([&] { return contents.size() == 4; }));
        EXPECT_EQ(contents.join(u' '),
                  uR"({"list":[1,"a"],"text":"…"} {"list":null,"text":"…","more":1} )"
                  uR"({"list":null,"more":1} {})"_s);

        object->close();
        // Serves twice: the closed object must not hear of it, and it restores the contents with
        // which the next encoding begins.
        kept.set({{"list", Value::list({1, "a"})}, {"text", longText}});
        // Once the server has no users left, nothing more can be on its way but what was sent
        // before.
        EXPECT_TRUE(waitFor([&] { return kept.users().empty(); }));
        letPass(0);
        EXPECT_EQ(contents.size(), 4);
    }
}

class SharedObjectContentTest : public ::testing::Test {
protected:
    /// All that is heard of it at first.
    QStringList contents(const QString& name, AmfVersion version = AmfVersion::Amf0)
    {
        const auto connection = make<RtmpConnection>();
        connection->setObjectEncoding(version);
        connection->connect(server.uri("room"));
        EXPECT_TRUE(waitFor([&] { return connection->isConnected(); }));
        // Set after connecting, so that the handshake runs at full speed and just the contents are
        // slowed down.
        room.clients().back()->link().setBytesPerSecond(bytesPerSecond);
        testing::Heard heard;
        const auto object = make<SharedObject>(name, true);
        heard.listenTo(*object, {SharedObject::sync}, [&](const Event&) { return json::write(object->data()); });
        object->connect(connection);
        // At 10'000 bytes per second the text of 200'000 takes 20 s, hence the long wait.
        EXPECT_TRUE(waitFor([&] { return !heard.isEmpty(); }, 60'000));
        return heard;
    }

    service::RtmpServer server;
    service::RtmpApplication& room = server.application("room");
    double bytesPerSecond = 0;  // 0: as the network likes
};

TEST_F(SharedObjectContentTest, mayShareItsParts)
{
    const Value anna = Value::record({{"name", "Anna"}});
    // The same record stands in three places, and its text once more by itself, so an encoding
    // that uses references has to resolve them.
    room.sharedObject("people").set({{"host", anna}, {"all", Value::list({anna, "Anna"})}, {"speaker", anna}});
    for (const AmfVersion version : {AmfVersion::Amf0, AmfVersion::Amf3}) {
        EXPECT_EQ(
            contents("people", version),
            QStringList(uR"({"host":{"name":"Anna"},"all":[{"name":"Anna"},"Anna"],"speaker":{"name":"Anna"}})"_s));
    }
}

TEST_F(SharedObjectContentTest, isAwaitedWhenTheServerClearsFirst)
{
    const Value longText = QString(200'000, u'x');
    room.sharedObject("log").set("text", longText);
    const QStringList log = {json::write(Value::record({{"text", longText}}))};
    for (const bool clearsFirst : {false, true}) {
        room.clearsSharedObjectsFirst = clearsFirst;
        // At the low speed a long gap lies between the clearing and the contents. An empty object
        // reported in that gap would be an extra entry and fail the comparison.
        for (const double speed : {0., 10'000.}) {
            bytesPerSecond = speed;
            // Compared by hand, since EXPECT_EQ would print both long texts on failure.
            EXPECT_TRUE(contents("log") == log) << clearsFirst << speed;
            // An object that really is empty must still be reported, and not awaited for ever.
            EXPECT_EQ(contents("empty"), QStringList("{}"));
        }
    }
}

TEST(SharedObject, givesWayToANewOneOfItsName)
{
    service::RtmpServer server;
    auto& kept = server.application("room").sharedObject("files/log");
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri("room"));
    ASSERT_TRUE(waitFor([&] { return connection->isConnected(); }));

    std::shared_ptr<SharedObject> object;
    for (int i = 0; i < 2; ++i) {
        const auto next = make<SharedObject>("files/log", true);
        next->connect(connection);
        // In the second turn this lets go of the older object after the newer one has connected
        // under the same name. Its end must not take the name, or the updates, away from the
        // newer.
        object = next;
    }
    letPass(0);
    // Sent after the change of objects has settled, so it arrives only if the newer one is still
    // subscribed.
    kept.set({{"text", "late"}});
    EXPECT_TRUE(waitFor([&] { return object->data()["text"].isText(); }));
}

}  // namespace
}  // namespace aulivo
