/*
 * Tests the parts around the client's screens on one test stage: the overlay that covers them
 * while work is under way, the questions about outdated versions, the room made for the soft
 * keyboard, and the opening of stores. The overlay is driven by notifications, the keyboard room
 * by events of the stage, and the version questions by events sent to the popup. Tests that
 * replace the browser's opener put it back at their end, because it would otherwise refer to a
 * list that no longer exists.
 */
#include <gtest/gtest.h>

#include "app/KeyboardRoom.h"
#include "app/MainModelLocator.h"
#include "app/ProcessingCauseType.h"
#include "app/ProcessingOverlay.h"
#include "app/SeminarNotificationNames.h"
#include "app/VersionManager.h"
#include "mobile/MobileStage.h"
#include "runtime/platform/Browser.h"
#include "runtime/text/TextField.h"
#include "ui/QZAlertEvent.h"

namespace aulivo {
namespace {

// Stands in for the real screen and merely keeps what it is told. The tests look at whether it is
// on the stage, which is how ProcessingOverlay shows and hides it.
class Overlay final : public IProcessingScreen {
public:
    void setInfoLabel(const QString& text) override { info = text; }
    void setProgress(double progress) override { share = progress; }

    QString info;
    double share = -1;
};

class ShellTest : public ::testing::Test {
protected:
    static void post(const InternedName& name, ProcessingCauseType cause)
    {
        // The cause travels as a plain int in the user info, which is how a value outside the enum
        // can be sent as well.
        NotificationCenter::getDefaultCenter()->postNotificationByNameObjectUserInfo(name, {}, static_cast<int>(cause));
    }

    testing::MobileStage mobile;
};

TEST_F(ShellTest, staysCoveredWhileAnyCauseIsLeft)
{
    using Names = SeminarNotificationNames;
    const auto screen = make<Overlay>();
    const auto overlay = make<ProcessingOverlay>(screen);
    post(Names::nShowProcessingScreen, ProcessingCauseType::CONNECT_LIVE);
    // A cause counts once however often it is posted: the single hide for CONNECT_LIVE below
    // settles both, and only GET_LIVE_INFO still covers the screen.
    post(Names::nShowProcessingScreen, ProcessingCauseType::CONNECT_LIVE);
    post(Names::nShowProcessingScreen, ProcessingCauseType::GET_LIVE_INFO);
    post(Names::nHideProcessingScreen, ProcessingCauseType::CONNECT_LIVE);
    EXPECT_TRUE(screen->stage());
    post(Names::nHideProcessingScreen, ProcessingCauseType::GET_LIVE_INFO);
    EXPECT_FALSE(screen->stage());

    post(Names::nShowProcessingScreen, ProcessingCauseType::CONNECT_LIVE);
    post(Names::nShowProcessingScreen, ProcessingCauseType::GET_LIVE_INFO);
    // This one ends all causes at once, though neither of the two was hidden by itself.
    post(Names::nHideProcessingScreen, ProcessingCauseType::FORCE_HIDE_PROCESS);
    EXPECT_FALSE(screen->stage());
    // A number that stands for no cause must not cover the screen, since no hide would be sure to
    // follow.
    post(Names::nShowProcessingScreen, static_cast<ProcessingCauseType>(99));
    EXPECT_FALSE(screen->stage());
}

TEST_F(ShellTest, knowsWhichVersionsMayGoOn)
{
    struct {
        // Below "must" the client can't be used, below "warn" it is warned, and a version equal to
        // a limit satisfies it. In the last case 1.9.0 meets "must" but is older than 1.10.0.
        // Compared as text it would seem newer, so the parts have to be compared as numbers.
        QString current, warn, must, verdict;
    } cases[] = {
        {"1.23.0", "1.23.0", "1.20.0", VersionManager::USABLE_VERSION},
        {"1.23.0", "1.24.0", "1.20.0", VersionManager::WARNED_VERSION},
        {"1.23.0", "1.24.0", "1.23.1", VersionManager::CAN_NOT_USE_VERSION},
        {"1.9.0", "1.10.0", "1.9.0", VersionManager::WARNED_VERSION},
    };
    for (const auto& [current, warn, must, verdict] : cases) {
        // checkVersion takes only the two limits; the client's own version comes from the shared
        // model.
        MainModelLocator::getInstance()->applicationVersion = current;
        EXPECT_EQ(VersionManager::checkVersion(warn, must), verdict) << qUtf8Printable(current + warn + must);
    }
}

TEST_F(ShellTest, asksOneQuestionAboutItsVersionAtATime)
{
    const auto screen = make<QZScreen>();
    int answers = 0;
    const auto first = VersionManager::showWarningAlert([&] { ++answers; }, screen);
    EXPECT_TRUE(VersionManager::isConfirming(screen.get()));
    // The second question takes the place of the first. Once it is hidden no popup is left, so the
    // first wasn't waiting beneath it, and neither of them has called back.
    const auto second = VersionManager::showCanNotUseAlert([&] { ++answers; }, screen);
    EXPECT_EQ(mobile.app->popupView(), second);
    mobile.app->hidePopupView(second);
    EXPECT_EQ(mobile.app->popupView(), nullptr);
    EXPECT_EQ(answers, 0);

    const auto third = VersionManager::showWarningAlert([&] { ++answers; }, screen);
    // A question belongs to the screen it was asked for, and only that screen can withdraw it.
    VersionManager::withdraw(make<QZScreen>().get());
    EXPECT_EQ(mobile.app->popupView(), third) << "somebody else's";
    VersionManager::withdraw(screen.get());
    EXPECT_EQ(mobile.app->popupView(), nullptr);
    EXPECT_FALSE(VersionManager::isConfirming(screen.get()));
}

TEST_F(ShellTest, goesOnWithAnOldVersionOnlyWhereItMay)
{
    QStringList opened;
    // Notes the address and returns true, as if a browser had opened it.
    browser::setOpener([&](const QString& address) { return opened.append(address), true; });
    struct {
        QString verdict;
        std::uint32_t button;
        bool goesOn;
    } cases[] = {
        {VersionManager::WARNED_VERSION, 0, false},
        {VersionManager::WARNED_VERSION, 1, true},
        {VersionManager::CAN_NOT_USE_VERSION, 0, false},
        {VersionManager::CAN_NOT_USE_VERSION, 1, false},
    };
    for (const auto& [verdict, button, goesOn] : cases) {
        std::vector<bool> answers;
        opened.clear();
        VersionManager::askForUpdate(verdict, "market://a", {}, nullptr,
                                     [&](bool answer) { answers.push_back(answer); });
        // Sends what a press of the button would send. The answer must come exactly once, which is
        // why the answers are collected in a list.
        mobile.app->popupView()->dispatchEvent(make<QZAlertEvent>(button));
        EXPECT_EQ(answers, std::vector({goesOn}));
        EXPECT_EQ(opened.size(), button == 0 ? 1 : 0);
    }
    browser::setOpener({});
}

TEST_F(ShellTest, keepsWhatIsTypedAboveTheSoftKeyboard)
{
    const auto layers = make<QZScreen>();
    mobile.stage->addChild(layers);
    const auto field = make<TextField>();
    layers->addChild(field);
    field->setPosition(10, 500);
    field->setHeight(30);
    const auto room = make<KeyboardRoom>(layers);

    field->setEditable(true);
    const auto next = make<TextField>();
    layers->addChild(next);
    next->setPosition(300, 500);
    next->setHeight(30);
    next->setEditable(true);

    // The keyboard covers the stage from the given height down to its lower edge at 600.
    const auto raiseKeyboard = [&](double top) {
        mobile.stage->keyboardRaised(QRectF(0, top, 800, 600 - top));
        mobile.letSlidesEnd();
    };
    mobile.stage->setFocus(field);
    // The field ends at 530 and wants 20 below it. That makes 550, still above the keyboard at
    // 560.
    raiseKeyboard(560);
    EXPECT_EQ(layers->y(), 0);  // there is room enough
    raiseKeyboard(300);
    // The keyboard begins at 300, so the layers move by 300 - 530 - 20 = -250 and the field ends
    // 20 above it.
    EXPECT_EQ(layers->y(), 300 - 530 - 20);
    // The other field lies at the same height, so the shift must stay at -250. It has to be
    // reckoned from where the field lies unshifted; otherwise the present shift would distort the
    // result.
    mobile.stage->setFocus(next);
    mobile.letSlidesEnd();
    EXPECT_EQ(layers->y(), 300 - 530 - 20);
    raiseKeyboard(10);
    // The full shift would be 10 - 530 - 20 = -540 and push the top of the field out of sight. It
    // stops at -500, where the field begins at 0.
    EXPECT_EQ(layers->y(), -500) << "its beginning stays in sight";
    mobile.stage->keyboardLowered();
    mobile.letSlidesEnd();
    EXPECT_EQ(layers->y(), 0);

    mobile.stage->setFocus(field);
    raiseKeyboard(300);
    // The keyboard is still up, but without a field to keep in sight the layers have to return.
    layers->removeChild(field.get());  // with its window, which somebody else has ended
    mobile.letSlidesEnd();
    EXPECT_EQ(layers->y(), 0);
}

TEST_F(ShellTest, endsTheTypingOnceTheDeviceIsTurned)
{
    const auto room = make<KeyboardRoom>(make<QZScreen>());
    const auto field = make<TextField>();
    mobile.stage->addChild(field);
    mobile.stage->setFocus(field);
    const struct {
        QSizeF size;
        bool isTurned;
    } cases[] = {{{1024, 768}, false}, {{768, 1024}, true}, {{768, 600}, false}, {{768, 1024}, false}};
    // The sizes follow on one another, so the order counts. Going from 1024x768 to 768x1024 is a
    // turn. The next two steps change only the height, as a soft keyboard may do, and must leave
    // the focus alone even though 768x600 is wider than high.
    for (const auto& [size, isTurned] : cases) {
        mobile.stage->setFocus(field);
        mobile.stage->resize(size.width(), size.height());
        EXPECT_EQ(mobile.stage->focus() == nullptr, isTurned) << size.width() << " x " << size.height();
    }
}

TEST_F(ShellTest, opensStoresOnlyToUpdateTheClient)
{
    QStringList opened;
    browser::setOpener([&](const QString& address) { return opened.append(address), true; });
    // The general way of opening addresses refuses store links as well as files; neither reaches
    // the opener.
    browser::open("market://details?id=other");
    browser::open("file:///etc/passwd");
    const auto notices = mobile.app->notifyContainer();
    const int before = notices->childCount();
    // Of the two addresses only the first is opened, as the list at the end shows.
    VersionManager::openVersionUpBrowser("market://details?id=aulivo", "itms-apps://aulivo");
    EXPECT_EQ(notices->childCount(), before);
    VersionManager::openVersionUpBrowser("file:///etc/passwd", {});
    EXPECT_EQ(notices->childCount(), before + 1) << "the user hears that nothing opens";
    EXPECT_EQ(opened, QStringList("market://details?id=aulivo"));
    browser::setOpener({});
}

}  // namespace
}  // namespace aulivo
