/*
 * Brings up alerts, sheets, notices, an overlay that hides itself and a running title on a
 * simulated stage, and compares what is to be seen with what the listeners were told. Components
 * are looked up by type in the node tree. The waits lie just before and just after the moment of a
 * change, and they add up from step to step, so altering one shifts the checks after it.
 */
#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "support/waitFor.h"
#include "ui/HidableContainer.h"
#include "ui/QZActionSheet.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"
#include "ui/QZLabelButton.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"
#include "ui/ScrollLabel.h"

namespace aulivo {
namespace {

using testing::letPass;

// Goes down depth first and lists a match before those inside it; root itself is not tested. Tests
// rely on this order when they take a button by its index or the newest notice from the back.
template <class T>
std::vector<std::shared_ptr<T>> find(const Node& root)
{
    std::vector<std::shared_ptr<T>> found;
    for (int i = 0; i < root.childCount(); ++i) {
        if (auto match = std::dynamic_pointer_cast<T>(root.childAt(i)))
            found.push_back(match);
        for (auto& match : find<T>(*root.childAt(i)))
            found.push_back(match);
    }
    return found;
}

class MessagesTest : public ::testing::Test {
protected:
    testing::MobileStage mobile;
};

TEST_F(MessagesTest, alertsReportTheirButtonOnce)
{
    const auto alert = QZAlert::show("Title", "A message", "Yes", {"", "No, rather not"});
    // The empty label gives no button and takes no index, so two buttons remain and "No, rather
    // not" answers with 1.
    const auto buttons = find<QZLabelButton>(*alert);
    ASSERT_EQ(buttons.size(), 2U);
    EXPECT_EQ(buttons[0]->label(), u"No, rather not"_s);  // the cancel button is the last
    EXPECT_EQ(buttons[0]->width(), buttons[1]->width());
    EXPECT_LT(buttons[0]->y(), buttons[1]->y());

    std::vector<unsigned> answers;
    // When the listener hears of it, the alert has already left the popup layer.
    alert->addEventListener(QZAlertEvent::CLOSE, [&](const QZAlertEvent& event) {
        answers.push_back(event.buttonIndex());
        EXPECT_EQ(mobile.app->popupView(), nullptr);
    });
    mobile.letSlidesEnd();
    mobile.click(*buttons[0]);
    mobile.click(*buttons[1]);
    EXPECT_EQ(answers, std::vector<unsigned>({1}));
}

TEST_F(MessagesTest, longTextsWrapAndStayOnTheScreen)
{
    const QString text = QString("a long text ").repeated(60);
    const auto alert = QZAlert::show(text, text);
    for (const auto& label : find<QZLabel>(*alert)) {
        EXPECT_GE(label->x(), 0);
        EXPECT_LE(label->x() + label->width(), 800);
        EXPECT_GT(label->textField()->lineCount(), 1);
    }
    const auto sheet = QZActionSheet::show(text, {}, {QZActionButtonInfo("Yes")});
    EXPECT_LE(find<QZLabel>(*sheet).at(0)->width(), 800);
    QZNotify::notify(text);
    EXPECT_LE(find<QZLabel>(*mobile.app->notifyContainer()).at(0)->width(), 800);
}

TEST_F(MessagesTest, sheetsCallTheirButtonBeforeTheyReport)
{
    QStringList order;
    const auto sheet = QZActionSheet::show("Leave?", {},
                                           {QZActionButtonInfo({},
                                                               [&] {
                                                                   order.append("call");
                                                                   EXPECT_EQ(mobile.app->modalView(), nullptr);
                                                               }),
                                            QZActionButtonInfo("No", [&] { order.append("no"); }, true)});
    sheet->addEventListener(QZActionSheet::CLOSE, [&] { order.append("close"); });
    mobile.letSlidesEnd();
    const auto buttons = find<QZLabelButton>(*sheet);
    EXPECT_EQ(buttons.at(0)->label(), u"OK"_s);
    mobile.click(*buttons[0]);
    // Comes too late: neither "no" nor a second "close" may follow.
    mobile.click(*buttons[1]);
    EXPECT_EQ(order, QStringList({"call", "close"}));
    mobile.letSlidesEnd();
    EXPECT_EQ(sheet->parent(), nullptr);
}

TEST_F(MessagesTest, noticesStackAndGoByThemselves)
{
    const auto layer = mobile.app->notifyContainer();
    const double margin = QZNotify::style().margin;
    for (const char* text : {"first", "second\nof two lines", "third"}) {
        QZNotify::notify(text);
        letPass(1000);
    }
    const auto notices = [&] {
        std::vector<std::shared_ptr<Node>> all;
        // Child 0 is the layer's own background, so the notices begin at 1.
        for (int i = 1; i < layer->childCount(); ++i)
            all.push_back(layer->childAt(i));
        return all;
    };
    const auto shown = notices();
    ASSERT_EQ(shown.size(), 3U);
    // The newest stands lowest, one margin above the bottom of 600, and the older ones are stacked
    // upwards.
    EXPECT_EQ(shown[2]->y() + shown[2]->height(), 600 - margin);
    EXPECT_EQ(shown[1]->y() + shown[1]->height(), shown[2]->y() - margin);
    EXPECT_EQ(shown[0]->y() + shown[0]->height(), shown[1]->y() - margin);
    // The ages are now 3000, 2000 and 1000. After 500 more the first has gone, while the second,
    // at 2500, stays.
    letPass(500);
    EXPECT_EQ(notices().size(), 2U);
    // The click ends the second early: at the next check it is 3000 old, an age at which the first
    // was still there.
    mobile.click(*shown[1]);
    letPass(500);
    EXPECT_EQ(notices().size(), 1U);
    EXPECT_EQ(shown[2]->y() + shown[2]->height(), 600 - margin);
}

TEST_F(MessagesTest, aNoticeThatComesAgainStaysLongerAndIsTheNewest)
{
    const auto layer = mobile.app->notifyContainer();
    const auto shown = [&] {
        auto labels = find<QZLabel>(*layer);
        const auto bottom = [](const auto& label) { return label->boundsIn(label->stage()).bottom(); };
        // The lower edge on the stage tells which notice is the newest, whatever its child index
        // is.
        std::ranges::sort(labels, {}, bottom);
        QStringList texts;
        for (const auto& label : labels)
            texts += label->text();
        return texts;
    };
    for (const char* text : {"first", "second", "first"}) {
        QZNotify::notify(text);
        letPass(1000);
    }
    // The repeated "first" renews its notice instead of adding one, so its age counts from 2000.
    // Here it is 1000 old and "second" 2000; at 4500 just "first" is left, aged 2500, and at 5500
    // it has gone too.
    EXPECT_EQ(shown(), QStringList({"second", "first"}));
    letPass(1500);
    EXPECT_EQ(shown(), QStringList("first"));
    letPass(1000);
    EXPECT_EQ(shown(), QStringList());
    QZNotify::notify("first");
    EXPECT_EQ(shown(), QStringList("first")) << "once it has gone, it comes anew";
}

TEST_F(MessagesTest, noticesAboveTheScreenAreNotKept)
{
    const auto layer = mobile.app->notifyContainer();
    // The loop lets no time pass, so age can't remove these notices; they have to go because newer
    // ones push them up.
    for (int i = 0; i < 1000; ++i)
        QZNotify::notify(QString::number(i));
    EXPECT_LT(layer->childCount(), 30);
    letPass(500);
    EXPECT_EQ(find<QZLabel>(*layer).back()->text(), u"999"_s);
    EXPECT_LT(layer->childAt(1)->y(), 60) << "up to the upper edge they stay";
}

TEST_F(MessagesTest, noticesStayInTheirCornerWhenTheDeviceIsTurned)
{
    const auto layer = mobile.app->notifyContainer();
    const double margin = QZNotify::style().margin;
    QZNotify::notify(QString("a long text ").repeated(8));
    QZNotify::notify("a short one");
    letPass(500);
    // Upright first, then lying: the right and lower edges must follow each new size, and the long
    // text must still fit into a width of 400.
    for (const QSizeF size : {QSizeF(400, 800), QSizeF(800, 400)}) {
        mobile.stage->resize(size.width(), size.height());
        letPass(300);
        const auto upper = layer->childAt(1);
        const auto lower = layer->childAt(2);
        EXPECT_GE(upper->x(), 0);
        for (const auto& notice : {upper, lower})
            EXPECT_EQ(notice->x() + notice->width(), size.width() - margin);
        EXPECT_EQ(lower->y() + lower->height(), size.height() - margin);
        EXPECT_EQ(upper->y() + upper->height(), lower->y() - margin);
    }
}

TEST_F(MessagesTest, aFadingNoticeGoesEvenWhenItsFadeIsStopped)
{
    const auto layer = mobile.app->notifyContainer();
    QZNotify::notify("text");
    letPass(1000);
    mobile.click(*layer->childAt(1));
    letPass(100);
    // The fade is under way, so the removal must not hang on its tween coming to an end. At 1300
    // the notice is also too young to go by its age.
    Tween::stopAll();  // as a new start does
    letPass(200);
    EXPECT_EQ(layer->childCount(), 1);  // its own background
}

class Overlay final : public HidableContainer {
protected:
    void initialize() override
    {
        // Both tweens are in place before the base initializes, and 0.1 seconds let a fade finish
        // within the waits of 300.
        showTweenOption = Tween{.alpha = 1, .seconds = 0.1};
        hideTweenOption = Tween{.alpha = 0, .seconds = 0.1};
        HidableContainer::initialize();
    }
};

TEST_F(MessagesTest, overlaysHideUnlessHeld)
{
    const auto overlay = make<Overlay>();
    mobile.stage->addChild(overlay);
    overlay->show();
    // The overlay stays for about 3 seconds: visible at 3050, gone at 3350.
    letPass(3050);
    EXPECT_TRUE(overlay->isVisible());
    letPass(300);
    EXPECT_FALSE(overlay->isVisible());

    overlay->setBackgroundVisible(true);
    overlay->setSize(100, 100);
    overlay->show();
    // A finger holds the overlay for as long as it is down. The release, even outside the 100 x
    // 100, starts the 3 seconds anew: visible at 2900, gone at 3200.
    mobile.stage->pointerPressed({50, 50});
    letPass(10000);
    mobile.stage->pointerReleased({500, 50});
    letPass(2900);
    EXPECT_TRUE(overlay->isVisible());
    letPass(300);
    EXPECT_FALSE(overlay->isVisible());

    overlay->show();
    overlay->setForceShowMode(true);
    letPass(10000);
    EXPECT_TRUE(overlay->isVisible());
    // Force mode holds off the timer, but not a direct call to hide.
    overlay->hide();
    letPass(300);
    EXPECT_FALSE(overlay->isVisible());
}

class TitleTest : public MessagesTest {
protected:
    // label and window are made by their initializers before this body runs, so they can be filled
    // here and handed over.
    TitleTest()
    {
        label->setText(QString("title ").repeated(20));
        window->setBackgroundVisible(true);
        window->setSize(100, 30);
        scroll = make<ScrollLabel>(label, window);
        mobile.stage->addChild(scroll);
    }

    std::shared_ptr<QZLabel> label = make<QZLabel>();
    std::shared_ptr<QZContainer> window = make<QZContainer>();
    std::shared_ptr<ScrollLabel> scroll;
};

TEST_F(TitleTest, runsThroughItsWindowIfItIsLong)
{
    // The text runs at 50 a second after a rest of 1500. If it is 600 wide it needs 12 seconds:
    // 6000 after the rest it stands at -300, and at 13200 it has passed its end and is back at 0.
    const double seconds = label->textWidth() / 50;
    letPass(1400);
    EXPECT_EQ(label->x(), 0);
    letPass(100 + 500 * seconds);
    EXPECT_NEAR(label->x(), -label->textWidth() / 2, 5);
    letPass(600 * seconds);
    EXPECT_EQ(label->x(), 0);
    letPass(5000);
    EXPECT_EQ(label->x(), 0);  // once only, unless it is asked to go on
}

TEST_F(TitleTest, beginsAtItsStartWhateverTheOneBeforeDid)
{
    const QString next = label->text() + "two";
    scroll->setIsScrollMode(true);
    letPass(5000);
    ASSERT_LT(label->x(), 0);
    scroll->setText("short");
    EXPECT_EQ(label->x(), 0);
    letPass(5000);
    EXPECT_EQ(label->x(), 0);

    scroll->setText(next);
    scroll->setIsScrollMode(true);
    letPass(1000);
    // If the same text began anew, just 1000 would have passed at the check, less than the rest of
    // 1500, and x would still be 0.
    scroll->setText(next);  // told again, it goes on
    letPass(1000);
    EXPECT_LT(label->x(), 0);
}

}  // namespace
}  // namespace aulivo
