/*
 * Checks which chat messages a replay reports as the clock plays, jumps and changes scenes. Moving
 * forth reports only what is new; moving back or to another scene reports a fresh start, then
 * everything said in that scene up to the new time.
 */
#include "ondemand/LoadedRecording.h"
#include "ondemand/chat/OndemandTextChatComponentModel.h"
#include "ondemand/chat/OndemandTextChatComponentModelEvent.h"
#include "ondemand/loading/OndemandData.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class ChatReplayTest : public LoadedRecording {
protected:
    // Call it after load(). A fresh start is noted as "anew" and a message as its text, so one
    // list shows the order of both.
    void follow()
    {
        using Begun = OndemandTextChatComponentModelEvent;
        chat = make<OndemandTextChatComponentModel>();
        heard.listenTo(*chat, {Begun::DID_INIT_CHAT_MESSAGE}, [](Event&) { return u"anew"_s; });
        heard.listenTo<TextChatComponentModelEvent>(
            *chat, {TextChatComponentModelEvent::DID_ACCEPT_CHAT_MESSAGE},
            [](auto& event) { return event.value().template toObject<ChatMessageData>()->message; });
    }

    std::shared_ptr<OndemandTextChatComponentModel> chat;
    testing::Heard heard;
};

TEST_F(ChatReplayTest, saysWhatHadBeenSaidByThen)
{
    service::RecordedSeminar seminar;
    auto& first = seminar.scene(10);
    for (const int second : {1, 2, 3})
        first.says(second, u"Ben"_s, QString::number(second));
    auto& second = seminar.scene(10);
    second.says(0, u"Carla"_s, u"Hello"_s);
    second.says(9, u"Carla"_s, {});  // as it was shown then
    // Limits what is kept, not what is reported: 1, 2 and 3 are all heard, but the collection ends
    // with 2 and 3.
    load(seminar, Value::record({{"maxPreservedChatMessageLength", 2}}));
    follow();

    clock()->changeScene(0);
    EXPECT_EQ(heard.take(), QStringList({"anew"}));
    letPass(1100);
    EXPECT_EQ(heard.take(), QStringList({"1"}));
    clock()->seek(2000);
    EXPECT_EQ(heard.take(), QStringList({"2"}));
    // Going back from 2000 to 1500 can't take a message away, so the chat begins again and repeats
    // 1.
    clock()->seek(1500);
    EXPECT_EQ(heard.take(), QStringList({"anew", "1"}));
    clock()->seek(5000);
    EXPECT_EQ(heard.take(), QStringList({"2", "3"}));
    EXPECT_EQ(chat->messageCollection().size(), 2U);
    EXPECT_EQ(chat->messageCollection().front()->message, u"2"_s);
    clock()->changeScene(1);
    EXPECT_EQ(heard.take(), QStringList({"anew", "Hello"}));
    clock()->seek(9500);
    EXPECT_EQ(heard.take(), QStringList({""}));
    clock()->changeScene(0, 2500);
    EXPECT_EQ(heard.take(), QStringList({"anew", "1", "2"}));

    // Once destroyed, the chat no longer follows the clock.
    chat->destroy();
    clock()->changeScene(1);
    EXPECT_EQ(heard, QStringList());
}

}  // namespace
}  // namespace aulivo
