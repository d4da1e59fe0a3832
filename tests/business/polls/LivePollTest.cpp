/*
 * Plays polls from the center and checks what a participant's side makes of them. The data manager
 * holds the current poll, the panel model takes the answers and decides whether they may be sent,
 * and the center's record of calls shows what really arrived. One test follows two polls through
 * answering, publishing and leaving; the other fixes the order in which a new poll is announced.
 */
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/polls/LiveQuickEnquetePanelModel.h"
#include "business/polls/QuickEnquetePanelModelEvent.h"
#include "foundation/PlayedSeminarTest.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::waitFor;
using Poll = QuickEnqueteDataManagerEvent;
using Answer = QuickEnquetePanelModelEvent;

class LivePollTest : public testing::PlayedSeminarTest {
protected:
    // Gives every answer the center has received so far as "index:answer", for example "1:2" for
    // choice 2 in poll 1. The list keeps growing through a test, so a comparison also shows that
    // nothing unwanted was sent earlier.
    QStringList sent()
    {
        QStringList answers;
        for (const auto& arguments : server("center").calls("sendOpinion"))
            answers += arguments.front()["index"].toText() + u':' + arguments.front()["ans"].toText();
        return answers;
    }
};

TEST_F(LivePollTest, takesOneAnswerForEachPoll)
{
    ASSERT_TRUE(joins());
    const auto poll = LiveQuickEnqueteDataManager::getInstance();
    const auto panel = LiveQuickEnquetePanelModel::getInstance();
    Heard heard(*panel, {Answer::WILL_SEND_ANSWER, Answer::DID_ERROR_VALIDATION_CHANGE_ANSWER,
                         Answer::DID_ERROR_VALIDATION_SAME_ANSWER});
    seminar.play("the poll asks \"Which one?\" with 3 choices");
    ASSERT_TRUE(waitFor([&] { return poll->isReceiving(); }));
    EXPECT_EQ(poll->question(), u"Which one?"_s);
    EXPECT_EQ(poll->questionLength(), 3);

    // The first "2" is accepted, the second is refused as the same answer and "3" as a change. The
    // panel decides this at once, so the events are read below without waiting.
    for (const char* answer : {"2", "2", "3"})
        panel->sendAnswer(QString::fromUtf8(answer));
    EXPECT_EQ(heard.take(), (QStringList{Answer::WILL_SEND_ANSWER, Answer::DID_ERROR_VALIDATION_SAME_ANSWER,
                                         Answer::DID_ERROR_VALIDATION_CHANGE_ANSWER}));
    EXPECT_TRUE(waitFor([&] { return sent() == QStringList("1:2"); }));

    seminar.play("the poll asks \"And now?\"");
    // Waits for the index, because isReceiving may still be true from the first poll and would
    // prove nothing about the second.
    ASSERT_TRUE(waitFor([&] { return poll->index() == 2; }));
    EXPECT_TRUE(poll->myAnswer().isEmpty()) << "a new poll begins without an answer";
    panel->sendAnswer("YES");
    // The exact list also shows that neither the repeated "2" nor the "3" reached the center in
    // the meantime.
    EXPECT_TRUE(waitFor([&] { return sent() == (QStringList{"1:2", "2:YES"}); }));
    seminar.play("the poll shows the answers");
    EXPECT_TRUE(waitFor([&] { return poll->isPublic() && poll->graphData(); }));

    EXPECT_TRUE(testing::Member::leave());
    // The instance is fetched again after leaving, since the state that a next seminar would begin
    // with is what counts here, not what the old pointer still holds.
    EXPECT_EQ(LiveQuickEnqueteDataManager::getInstance()->index(), 0);
    EXPECT_FALSE(LiveQuickEnqueteDataManager::isPublic());
}

TEST_F(LivePollTest, tellsOfReceivingWhenEverythingElseIsNew)
{
    ASSERT_TRUE(joins());
    const auto poll = LiveQuickEnqueteDataManager::getInstance();
    // The events are listed here in another order than they are expected in; what counts below is
    // the order in which they were sent.
    const Heard heard(*poll, {Poll::DID_UPDATE_QUICK_ENQUETE_INDEX, Poll::DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING,
                              Poll::DID_UPDATE_QUICK_ENQUETE_GRAPH_DATA, Poll::DID_UPDATE_QUICK_ENQUETE_QUESTION,
                              Poll::DID_UPDATE_QUICK_ENQUETE_QUESTION_LENGTH, Poll::DID_UPDATE_QUICK_ENQUETE_USE_YES_NO,
                              Poll::DID_UPDATE_QUICK_ENQUETE_MY_ANSWER, Poll::DID_UPDATE_QUICK_ENQUETE_ANSWERED});
    seminar.play("the poll asks \"Ready?\"");
    ASSERT_TRUE(waitFor([&] { return poll->isReceiving(); }));
    // IS_RECEIVING has to come last, so whoever reacts to it finds the question, its length and
    // the index already up to date. The events for the answer are sent too, although nothing has
    // been answered yet. No further wait is needed, as the last event belongs to the state just
    // waited for.
    EXPECT_EQ(heard,
              (QStringList{Poll::DID_UPDATE_QUICK_ENQUETE_GRAPH_DATA, Poll::DID_UPDATE_QUICK_ENQUETE_QUESTION,
                           Poll::DID_UPDATE_QUICK_ENQUETE_QUESTION_LENGTH, Poll::DID_UPDATE_QUICK_ENQUETE_USE_YES_NO,
                           Poll::DID_UPDATE_QUICK_ENQUETE_MY_ANSWER, Poll::DID_UPDATE_QUICK_ENQUETE_ANSWERED,
                           Poll::DID_UPDATE_QUICK_ENQUETE_INDEX, Poll::DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING}));
    EXPECT_TRUE(testing::Member::leave());
}

}  // namespace
}  // namespace aulivo
