/*
 * Checks the window in which a poll is answered, and the bar graph that shows its results. The
 * window's tests ask a question through the seminar, click numbers and count the answers that
 * reach the service; a second answer is held back for five seconds, and much depends on what
 * happens meanwhile. The graph is tested without a room, by reading the texts and places of its
 * labels.
 */
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "components/LiveRoomTest.h"
#include "components/polls/BarGraphComponent.h"
#include "components/polls/LiveQuickEnquetePopoverViewContent.h"
#include "runtime/kit/CheckBox.h"
#include "support/waitFor.h"
#include "ui/QZLabel.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class PollWindowTest : public testing::LiveRoomTest {
protected:
    ~PollWindowTest() override
    {
        if (window)
            window->destroy();
        EXPECT_TRUE(testing::Member::leave());
    }

    void open(const char* question)
    {
        enter();
        poll = LiveQuickEnqueteDataManager::getInstance();
        seminar.play(question);
        // The window is created for a poll that is already running, so the question has to have
        // arrived first.
        ASSERT_TRUE(waitFor([this] { return poll->isReceiving(); }));
        window = make<LiveQuickEnquetePopoverViewContent>();
        mobile.app->showPopupView(window);
    }
    /// The first answer goes out at once, the second one has to wait.
    void changeAnswer()
    {
        // Counted from what was sent before, so that a test can call this several times.
        const auto before = calls("sendOpinion");
        click(SkinConst::Questionnaire02ButtonSkin());
        ASSERT_TRUE(hasSent(before + 1));
        click(SkinConst::Questionnaire03ButtonSkin());
        // While an answer waits, the buttons are locked and no third one can be chosen.
        EXPECT_FALSE(find(SkinConst::Questionnaire01ButtonSkin())->isEnabled());
    }
    bool hasSent(std::size_t answers)
    {
        letPass(0);
        return calls("sendOpinion") == answers;
    }

    std::shared_ptr<LiveQuickEnqueteDataManager> poll;
    std::shared_ptr<LiveQuickEnquetePopoverViewContent> window;
};

TEST_F(PollWindowTest, sendsAChangedAnswerFiveSecondsLater)
{
    open("the poll asks \"Which?\" with 3 choices");
    EXPECT_TRUE(reads("QUICK_ENQUETE_RECEIVING_ANSWER"));
    changeAnswer();
    EXPECT_TRUE(reads("QUICK_ENQUETE_SEND_ANSWER"));
    EXPECT_EQ(poll->myAnswer(), u"2"_s);
    // The wait is 5000 ms: after 4900 the first answer still stands, and 100 later the second has
    // replaced it.
    letPass(4900);
    EXPECT_EQ(poll->myAnswer(), u"2"_s);
    letPass(100);
    EXPECT_EQ(poll->myAnswer(), u"3"_s);
    EXPECT_TRUE(hasSent(2));
    EXPECT_TRUE(find(SkinConst::Questionnaire01ButtonSkin())->isEnabled());
}

TEST_F(PollWindowTest, dressesAllNumbersAlike)
{
    open("the poll asks \"Which?\" with 16 choices");
    // Counts the buttons by the colour in the middle of their top edge. One entry with a count of
    // 16 means that all have the same edge.
    std::map<QRgb, int> edges;
    (void)testing::findVisible<CheckBox>(*window, [&](const CheckBox& button) {
        const QImage picture = drawToPicture(button, QSizeF(button.width(), button.height()).toSize());
        ++edges[picture.pixel(picture.width() / 2, 0)];
        // Never satisfied, so the search goes on through all the buttons.
        return false;
    });
    ASSERT_EQ(edges.size(), 1);
    EXPECT_EQ(edges.begin()->second, 16);
}

TEST_F(PollWindowTest, doesNotHoldAnAnswerBackBeyondItsPoll)
{
    open("the poll asks \"Which?\" with 3 choices");
    changeAnswer();
    seminar.play("the poll closes");
    // The held answer goes out when the poll closes, without waiting for the five seconds.
    EXPECT_TRUE(hasSent(2)) << "at the last moment";

    const auto ask = [this] {
        const auto number = poll->index();
        seminar.play("the poll asks \"And now?\" with 3 choices");
        // The poll before may still count as receiving, so the higher index tells that the new one
        // has come.
        return waitFor([&] { return poll->index() > number && poll->isReceiving(); });
    };
    ASSERT_TRUE(ask());
    changeAnswer();
    // A new question while an answer is held: that answer is dropped and the buttons are free at
    // once.
    ASSERT_TRUE(ask());
    EXPECT_TRUE(find(SkinConst::Questionnaire01ButtonSkin())->isEnabled());
    // Longer than the five seconds, so an answer still held would have gone out by now.
    letPass(6000);
    EXPECT_EQ(poll->myAnswer(), QString()) << "the next poll is another question";

    changeAnswer();
    // Leaves the pointer null, so that the destructor doesn't destroy the window a second time.
    std::exchange(window, nullptr)->destroy();
    letPass(6000);
    // Two answers from the first poll and one from each of the next two. The one held when the
    // window was destroyed isn't among them.
    EXPECT_TRUE(hasSent(4));
}

TEST(BarGraphComponentTest, tellsTheShareOfEachAnswer)
{
    const testing::MobileStage mobile;
    // Shares are rounded to one decimal, which is left out when it is zero: 3 of 4 gives 75%, 1 of
    // 16 is 6.25 and gives 6.3%. Answers nobody chose get no label, so a poll without any votes
    // shows none at all. Only the host sees the points, with "1point" in the singular.
    const struct {
        BarGraphComponent::Source results;
        bool asHost;
        QStringList labels;
    } polls[] = {
        {{{u"YES"_s, 3}, {u"NO"_s, 1}}, false, {"75%", "YES", "25%", "NO"}},
        {{{u"1"_s, 2}, {u"2"_s, 0}, {u"3"_s, 2}}, false, {"50%", "1", "50%", "3"}},
        {{{u"1"_s, 1}, {u"2"_s, 15}}, false, {"6.3%", "1", "93.8%", "2"}},
        {{{u"1"_s, 1}, {u"2"_s, 2}}, true, {"33.3%\n(1point)", "1", "66.7%\n(2points)", "2"}},
        {{{u"1"_s, 0}}, false, {}},
    };
    for (const auto& [results, asHost, labels] : polls) {
        const auto graph = make<BarGraphComponent>();
        graph->setShowPointValue(asHost);
        graph->setSource(results);
        QStringList shown;
        // The labels come in the order of the children, the share before the name of each answer.
        for (int i = 0; i < graph->childCount(); ++i) {
            if (const auto label = std::dynamic_pointer_cast<QZLabel>(graph->childAt(i)))
                shown.append(label->text());
        }
        EXPECT_EQ(shown, labels);
    }
}

TEST(BarGraphComponentTest, keepsTheLabelsApartHoweverManyThereAre)
{
    for (const int answers : {2, 11, 12, 20, 99}) {
        BarGraphComponent::Source results;
        // Gives each answer 1 to 3 points, as one with none would have no labels.
        for (int answer = 1; answer <= answers; ++answer)
            results.push_back({QString::number(answer), 1 + answer % 3});
        const auto graph = make<BarGraphComponent>();
        graph->setSource(results);
        // The height is the one that the graph has chosen for its source; only the width is set
        // from outside.
        graph->setSize(QZMobileUtil::optimizeSize(300), graph->height());
        std::vector<QRectF> places;
        for (int i = 0; i < graph->childCount(); ++i) {
            if (const auto label = std::dynamic_pointer_cast<QZLabel>(graph->childAt(i)))
                places.emplace_back(label->position(), QSizeF(label->width(), label->height()));
        }
        EXPECT_EQ(std::ssize(places), 2 * answers);
        for (auto place = places.begin(); place != places.end(); ++place) {
            EXPECT_TRUE(QRectF(0, 0, graph->width(), graph->height()).contains(*place));
            // Compares each label with those before it, which covers every pair once and never a
            // label with itself.
            EXPECT_TRUE(std::none_of(places.begin(), place, [&](const QRectF& other) {
                return other.intersects(*place);
            })) << answers;
        }
    }
}

}  // namespace
}  // namespace aulivo
