/*
 * Checks the text chat from sending through the server to the displayed list, as well as the ban
 * status and the trimming of old messages. The seminar tests first call enter(), which joins,
 * waits for permission to chat and starts recording the model's events. send() then reports the
 * events that an attempt caused, and shown() what the user can read. The last two tests need no
 * server: one dispatches ban events itself, the other feeds a bare model.
 */
#include "business/chat/ChatListEvent.h"
#include "business/chat/LiveTextChatComponentModel.h"
#include "business/chat/LiveTextChatSendErrorEvent.h"
#include "business/chat/LiveTextChatStatusManager.h"
#include "business/chat/TextChatProhibitUserEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::letPass;
using testing::waitFor;
using Told = TextChatComponentModelEvent;

class LiveChatTest : public testing::PlayedSeminarTest {
protected:
    void enter()
    {
        ASSERT_TRUE(joins());
        ASSERT_TRUE(waitFor([] { return LiveTextChatStatusManager::getInstance()->permitted(); }));
        chat = LiveTextChatComponentModel::getInstance();
        heard.listenTo(*chat,
                       {Told::WILL_SEND_MESSAGE, Told::DID_ERROR_PERMISSION_SENDING_MESSAGE,
                        Told::DID_ERROR_INCLUDE_INVALID_CHARACTER, Told::DID_ERROR_VALIDATION_SENDING_MESSAGE_LENGTH,
                        Told::DID_ERROR_REPEATED_SENDING_MESSAGE, Told::DID_REMOVE_RESTRICTION_REPEATED_SENDING_MESSAGE,
                        Told::DID_ERROR_SENDING_MESSAGE_WHILE_DISCONNECTING, LiveTextChatSendErrorEvent::IS_OBSERVER,
                        ChatListEvent::DID_ERROR_GET_CHAT_LIST});
    }

    // Returns the events heard since the last take(), joined by spaces. A single WILL_SEND_MESSAGE
    // therefore means that the message was accepted and nothing else happened.
    QString send(const QString& message)
    {
        const auto me = MyUserData::getInstance();
        chat->sendChatMessage(message, me->uid, me->pid);
        return heard.take().join(u' ');
    }

    QStringList shown()
    {
        QStringList texts;
        for (const auto& message : chat->messageCollection())
            texts += message->message;
        return texts;
    }

    std::shared_ptr<LiveTextChatComponentModel> chat;
    Heard heard;
};

TEST_F(LiveChatTest, goesBothWays)
{
    enter();
    seminar.play("Anna says \"Welcome\"");
    EXPECT_TRUE(waitFor([&] { return shown() == QStringList("Welcome"); }));
    EXPECT_EQ(send("Hello"), Told::WILL_SEND_MESSAGE);
    EXPECT_TRUE(waitFor([&] { return shown().size() == 2; })) << "the own message comes back from the server";
    EXPECT_EQ(chat->messageCollection().back()->senderName, u"Me"_s);

    seminar.play("the private chat is on\n Ben joins");
    EXPECT_TRUE(waitFor([&] { return chat->isClosed(); }));
    EXPECT_EQ(send("A question"), Told::WILL_SEND_MESSAGE);
    EXPECT_TRUE(waitFor([&] { return shown().contains("A question"); }));
    seminar.play("Ben says \"Mine, too\" \n Anna says \"An answer\"");
    // Ben wrote before Anna, so once her answer is here his message would have been too. That
    // makes its absence below conclusive.
    EXPECT_TRUE(waitFor([&] { return shown().contains("An answer"); }));
    EXPECT_EQ(shown(), (QStringList{"Welcome", "Hello", "A question", "An answer"})) << "only hosts read Ben";

    EXPECT_TRUE(testing::Member::leave());
    // The test still holds the old model, so its address cannot have been reused and the
    // comparison is reliable.
    EXPECT_NE(LiveTextChatComponentModel::getInstance(), chat);
    EXPECT_TRUE(LiveTextChatComponentModel::getInstance()->messageCollection().empty());
}

TEST_F(LiveChatTest, refusesWhatTheServerWouldNotTake)
{
    seminar.settings().set("maxChatMessageByteLength", 7);
    seminar.settings().set("limitRepeatedSendChatMessageDurationSeconds", 3);
    enter();
    EXPECT_EQ(send(u"hello\U0001F600"_s), Told::DID_ERROR_INCLUDE_INVALID_CHARACTER);
    // The ideograph counts as two bytes, not the three of UTF-8: 5 + 2 = 7 just fits, and the
    // exclamation mark makes it 8.
    EXPECT_EQ(send(u"hello漢!"_s), Told::DID_ERROR_VALIDATION_SENDING_MESSAGE_LENGTH);
    EXPECT_EQ(send(u"hello漢"_s), Told::WILL_SEND_MESSAGE);
    // The text differs from the last one, so the limit is on the time between messages, not on
    // their content. The two refused attempts above did not start the waiting time.
    EXPECT_EQ(send("again"), Told::DID_ERROR_REPEATED_SENDING_MESSAGE);
    letPass(3000);
    // The end of the three seconds is announced by itself, without another attempt to send.
    EXPECT_EQ(heard.take(), QStringList(Told::DID_REMOVE_RESTRICTION_REPEATED_SENDING_MESSAGE));
    EXPECT_EQ(send("again"), Told::WILL_SEND_MESSAGE);

    seminar.play("Me is banned from the chat");
    EXPECT_TRUE(waitFor([&] { return chat->prohibited(); }));
    EXPECT_EQ(send("hey"), Told::DID_ERROR_PERMISSION_SENDING_MESSAGE);
    seminar.play("Me may chat again");
    EXPECT_TRUE(waitFor([&] { return !chat->prohibited(); }));

    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(LiveChatTest, showsOnlyWhatIsMeantForTheUser)
{
    // The description is also sent as the message text. The list keeps growing from case to case,
    // so descriptions must be unique.
    struct Case {
        const char* description;
        bool isPublic;
        bool isFromHost;
        const char* receiver;
        bool isShown;
    };
    const Case cases[] = {
        {"to all", true, false, "", true},
        {"in closed mode", false, false, "", false},
        {"from a host in closed mode", false, true, "", true},
        {"to somebody else", true, false, "other", false},
        {"to me", false, false, "me", true},
    };
    enter();
    for (const Case& c : cases) {
        // "me" stands for the member's real pid, which is not known when the table is written.
        const bool isForMe = qstrcmp(c.receiver, "me") == 0;
        seminar.center().broadcast(
            "addChatMessage",
            Value::record({{"senderName", "Me"},  // another of the same name
                           {"senderID", "namesake"},
                           {"message", c.description},
                           {"publicFlag", c.isPublic},
                           {"presenterFlag", c.isFromHost},
                           {"receiverID", isForMe ? MyUserData::getInstance()->pid : QString::fromUtf8(c.receiver)}}));
        // Sent after the message under test, so its arrival proves that the message has been dealt
        // with, even if it is not shown.
        seminar.play("Anna says next");
        ASSERT_TRUE(waitFor([&] { return !shown().isEmpty() && shown().back() == u"next"; }));
        EXPECT_EQ(shown().contains(QString::fromUtf8(c.description)), c.isShown) << c.description;
        // Puts another text at the end of the list; otherwise the next round would take the old
        // "next" for its own and check too early.
        seminar.play("Anna says done");
        ASSERT_TRUE(waitFor([&] { return shown().back() == u"done"; }));
    }
    EXPECT_TRUE(testing::Member::leave());
}

// The defined publishId "me" is the user's own id. Entries in the list are matched by name, while
// the user counts as banned if the entry's pid is "me".
TEST(TextChatStatusTest, knowsTheBannedByNameAndTheOwnBanById)
{
    const auto define = [] { LiveDefine::createWithObject(Value::record({{"publishId", "me"}})); };
    define();
    const auto status = LiveTextChatStatusManager::getInstance();
    status->setEventListeners();
    using Changed = TextChatStatusPropertyChangeEvent;
    using User = TextChatProhibitUserEvent;
    Heard heard(*status, {Changed::DID_UPDATE_PROHIBITED_CHAT_LIST, Changed::DID_UPDATE_PROHIBITED,
                          User::ADD_PROHIBIT_USER, User::REMOVE_PROHIBIT_USER});
    const auto change = [&](const char* mode, const char* name, const char* pid) {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(
            make<RemoteEvent>(RemoteEvent::UPDATE_PROHIBIT_CHAT_LIST,
                              ProhibitChatData::create(Value::record({{"mode", mode}, {"uid", name}, {"pid", pid}}))));
        return heard.take();
    };
    const QStringList banned = {Changed::DID_UPDATE_PROHIBITED_CHAT_LIST, User::ADD_PROHIBIT_USER,
                                Changed::DID_UPDATE_PROHIBITED};
    EXPECT_EQ(change("add", "Maria", "me"), banned);
    EXPECT_EQ(change("insert", "Maria", "other"), QStringList()) << "listed already";
    // An unknown mode changes nothing and raises no event.
    EXPECT_EQ(change("whisper", "Ben", "ben"), QStringList());
    const QStringList pardoned = {Changed::DID_UPDATE_PROHIBITED_CHAT_LIST, User::REMOVE_PROHIBIT_USER,
                                  Changed::DID_UPDATE_PROHIBITED};
    // The pid differs from the one that was added, but the name finds the entry. Removing it also
    // ends the user's own ban.
    EXPECT_EQ(change("eject", "Maria", "other"), pardoned);
}

TEST(TextChatHistoryTest, keepsNoMoreThanItMay)
{
    // Makes accept() callable from the test, so messages enter the history without a server.
    class Chat final : public TextChatComponentModel {
    public:
        void say(const QString& text)
        {
            const auto message = make<ChatMessageData>();
            message->message = text;
            accept(message);
        }
    };
    const auto chat = make<Chat>();
    chat->setMaxPreservedMessageLength(4);
    for (int i = 1; i <= 10; ++i)
        chat->say(QString::number(i));
    // Of ten messages the newest four stay, 7 to 10, so the oldest is at the front.
    ASSERT_EQ(chat->messageCollection().size(), 4);
    EXPECT_EQ(chat->messageCollection().front()->message, u"7"_s);

    Value left;
    // Added after the ten messages, so it hears just the event raised by lowering the limit. That
    // event carries the messages that remain, 9 and 10.
    chat->addEventListener(Told::DID_ACCEPT_CHAT_MESSAGE, [&](Event& event) { left = event.value(); });
    chat->setMaxPreservedMessageLength(2);
    EXPECT_EQ(left.size(), 2);
    EXPECT_EQ(chat->messageCollection().front()->message, u"9"_s);
}

}  // namespace
}  // namespace aulivo
