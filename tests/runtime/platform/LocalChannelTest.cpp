/*
 * Sends calls by name from one channel to another, through a socket in a temporary runtime folder.
 * SetUp opens the receiver as room.1 and gives it a method that notes its argument, while problems
 * collects its errors. The tests then use the sender, a second owner of the name, or a bare socket
 * that plays a stranger.
 */
#include "runtime/platform/LocalChannel.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QLocalSocket>
#include <QTemporaryDir>

#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

class LocalChannelTest : public ::testing::Test {
protected:
    // Both channels have been made before this line runs, so it works as long as they look for the
    // folder no earlier than in open() or send().
    LocalChannelTest() { qputenv("XDG_RUNTIME_DIR", folder.path().toUtf8()); }

    void SetUp() override
    {
        const auto methods = make<MethodTable>();
        methods->set("say", [this](const std::vector<Value>& arguments) {
            heard.append(arguments.at(0).toText());
            return Value();
        });
        receiver->setClient(methods);
        receiver->open("room.1");
        problems.listenTo(*receiver, {ErrorEvent::asyncError, ErrorEvent::securityError});
    }

    // Without an ending this is the socket of room.1, with ".lock" the file that guards its name.
    [[nodiscard]] QString path(const QString& ending) const { return folder.filePath(u"room.1.channel"_s + ending); }

    QTemporaryDir folder;
    std::shared_ptr<LocalChannel> receiver = make<LocalChannel>();
    std::shared_ptr<LocalChannel> sender = make<LocalChannel>();
    QStringList heard;
    testing::Heard problems;
};

TEST_F(LocalChannelTest, bringsCallsInTheirOrder)
{
    testing::Heard outcomes;
    outcomes.listenTo(*sender, {LocalChannel::status}, [](const Event& event) { return event.value().toText(); });
    // The long text goes between two short ones, so a short one that overtook it would show in the
    // order.
    const QString longText(100'000, u'x');
    for (const QString& word : {u"one"_s, longText, u"two"_s})
        sender->send("room.1", "say", {word});
    // Nobody has opened room.2. The sender hears of that as an event, the fourth outcome, and not
    // as an exception.
    sender->send("room.2", "say", {"to nobody"});
    EXPECT_TRUE(waitFor([&] { return heard.size() == 3 && outcomes.size() == 4; }));
    EXPECT_EQ(heard, QStringList({"one", longText, "two"}));
    EXPECT_EQ(outcomes, QStringList({"status", "status", "status", "error"}));

    // The name now belongs to a newly opened channel. The sender has used the earlier one and must
    // still reach the new one with its next call.
    receiver->close();
    receiver->open("room.1");
    testing::letPass(0);
    sender->send("room.1", "say", {"three"});
    EXPECT_TRUE(waitFor([&] { return heard.size() == 4; })) << "the sender stays with a closed channel";
}

TEST_F(LocalChannelTest, givesANameToOneProgramAtATime)
{
    try {
        sender->open("room.1");
        FAIL() << "two have the same name";
    } catch (const Error& error) {
        EXPECT_EQ(error.id(), 2082);
    }
    receiver->close();
    EXPECT_NO_THROW(sender->open("room.1"));
    sender->close();

    // A program that crashed
    for (const auto* ending : {"", ".lock"}) {
        // Both files exist but no running program holds them, so their presence alone must not
        // keep the name taken.
        QFile left(path(ending));
        ASSERT_TRUE(left.open(QIODevice::WriteOnly));
        left.write("2147483646\naulivo\n");
    }
    EXPECT_NO_THROW(sender->open("room.1"));
}

TEST_F(LocalChannelTest, neverLeavesItsFolder)
{
    // The name becomes part of a path, so open() and send() both have to refuse separators, spaces
    // and an empty name before they touch a file.
    for (const auto* name : {"", "../room.1", "/tmp/room", "a/b", "a b", "..\n"}) {
        SCOPED_TRACE(name);
        EXPECT_THROW(sender->open(name), Error);
        EXPECT_THROW(sender->send(name, "say"), Error);
    }
}

TEST_F(LocalChannelTest, survivesWhatIsNoCall)
{
    QLocalSocket stranger;
    stranger.connectToServer(path(""));
    ASSERT_TRUE(stranger.waitForConnected());
    // The stream writes a length before the bytes, so both arrive as whole messages that contain
    // no call. Together with the unknown method below they make three errors, and the receiver
    // goes on.
    for (const QByteArray& message : {QByteArray("\xff\x00", 2), QByteArray()}) {
        QDataStream stream(&stranger);
        stream << message;
    }
    sender->send("room.1", "unknown");
    EXPECT_TRUE(waitFor([&] { return problems == QStringList({"asyncError", "asyncError", "asyncError"}); }));

    // The length takes four bytes, so 0x7f7f7f7f announces 2,139,062,143 of them. The receiver has
    // to end this connection instead of collecting them, and still serve others.
    stranger.write(QByteArray(4'000'000, '\x7f'));  // claims to be followed by gigabytes
    EXPECT_TRUE(waitFor([&] { return stranger.state() == QLocalSocket::UnconnectedState; }));
    sender->send("room.1", "say", {"still here"});
    EXPECT_TRUE(waitFor([&] { return !heard.isEmpty(); }));
}

TEST_F(LocalChannelTest, hearsNoOtherUser)
{
    EXPECT_FALSE(QFile::permissions(path("")) & (QFile::ReadGroup | QFile::WriteGroup | QFile::WriteOther));
    if (geteuid() != 0)
        GTEST_SKIP() << "only root can play another user";
    // Even where the permissions fail
    ASSERT_TRUE(QFile::setPermissions(path(""), QFile::Permissions(0x7777)));
    // A temporary folder is open to its owner alone, which would keep the other user from reaching
    // the socket at all.
    ASSERT_TRUE(QFile::setPermissions(folder.path(), QFile::Permissions(0x7777)));
    constexpr uid_t nobody = 65534;
    QLocalSocket stranger;
    // The test is the other user just while it connects. Whether that worked is checked after the
    // return to root, so a failure doesn't leave the following tests with the wrong user.
    ASSERT_EQ(seteuid(nobody), 0);
    stranger.connectToServer(path(""));
    const bool isConnected = stranger.waitForConnected();
    ASSERT_EQ(seteuid(0), 0);
    ASSERT_TRUE(isConnected);
    // The connection itself succeeds. It is the receiver that ends it and tells of a
    // securityError.
    EXPECT_TRUE(waitFor([&] { return stranger.state() == QLocalSocket::UnconnectedState; }));
    EXPECT_EQ(problems, QStringList("securityError"));
}

}  // namespace
}  // namespace aulivo
