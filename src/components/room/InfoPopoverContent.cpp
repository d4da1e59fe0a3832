/*
 * Shows the seminar's name, the user's name and the elapsed time above an exit button. The width
 * follows the stage, while layout() works out the height from the wrapped lines and scrolls them
 * when the screen is too low. While the popover is open, a timer rewrites the time and lays
 * everything out again. Leaving takes a confirmation, after which the disconnecting starts and the
 * room is told to close.
 */
#include "components/room/InfoPopoverContent.h"

#include "app/MobileLanguageManager.h"
#include "app/SeminarNotificationNames.h"
#include "app/parts.h"
#include "business/room/LiveElapsedTimeManager.h"
#include "core/DeviceTypeUtils.h"
#include "core/NotificationCenter.h"
#include "data/settings/LiveDefine.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "foundation/users/MyUserData.h"
#include "ui/QZActionSheet.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

// The left margin of 25 is half of the 50 that onStageResize() takes off the stage's width, so the
// popover is centred. At the top, the application's free strip counts if it is more than 15.
QPointF InfoPopoverContent::place()
{
    return {optimizeSize(25), std::max(optimizeSize(15), QZMobileApplication::getInstance()->freeStrip())};
}

void InfoPopoverContent::initialize()
{
    QZContainer::initialize();
    constexpr QRgb ground = 0x222222;
    setBackground(ground, 0.92);
    setBackgroundBorder(1, 0xCCCCCC);
    setBackgroundCornerRadius(8);
    const auto texts = make<Component>();
    _texts = parts::addScrollPanel(*this, texts, ground);
    // Returns the label so that the time line can be kept and rewritten later. The lines stand in
    // the order in which they are added.
    const auto addLine = [&](Text text, const QString& value) {
        _lines.push_back(parts::addLabel(*texts, QZMobileUtil::boldText(16, 0xFFFFFF),
                                         MobileLanguageManager::getValue(text, {value})));
        return _lines.back();
    };
    addLine("INFO_SEMINAR_NAME_LABEL"_text, LiveDefine::getInstance()->seminarTitle());
    addLine("INFO_USER_NAME_LABEL"_text, MyUserData::getInstance()->uid);
    _time = addLine("INFO_TIME_LABEL"_text, {});
    _rule = make<Component>();
    _rule->containment = Containment::Uncontained;
    addChild(_rule);
    _exitButton = parts::addButton(*this, SkinConst::Exit2ButtonSkin(), {this, &InfoPopoverContent::askToExit});
    _timeUpdateTimer->addEventListener(Timer::timer, {this, &InfoPopoverContent::showTime});
    // Nothing has a size yet, so the resize handler is called once by hand to set the width and do
    // the first layout.
    const QSizeF stage = QZMobileApplication::getInstance()->stageSize();
    onStageResize(stage.width(), stage.height());
}

void InfoPopoverContent::onStageResize(double stageWidth, double /*stageHeight*/)
{
    // The present height is just passed on, as layout() replaces it at its end.
    setSize(stageWidth - optimizeSize(50), height());
    layout();
}

void InfoPopoverContent::layout()
{
    QZContainer::layout();
    // The button is the last child made, so without it the lines and the rule may be missing too.
    if (!_exitButton || width() <= 0)
        return;
    const double gap = optimizeSize(24);
    const double inside = width() - 2 * gap;
    double y = 0;
    for (const auto& line : _lines) {
        line->wrapWithin(inside);
        line->setPosition(0, y);
        y += line->height();
    }
    // However long the seminar's name is, the way out stays on the screen
    const double others = 4 * gap + 2 + _exitButton->height();
    const double lowest = QZMobileApplication::getInstance()->stageSize().height() - optimizeSize(15);
    _texts->setPosition(gap, gap);
    // At a scale of 1, a stage 500 high, a top of 15 and a button of 44, the others take 96 + 2 +
    // 44 = 142. That leaves 485 - 15 - 142 = 328 for the texts; shorter texts take just their own
    // height.
    _texts->setSize(inside, std::min(_texts->getScrollContent()->bounds().bottom(), lowest - place().y() - others));
    _texts->update();
    y = gap + _texts->height() + gap;
    _rule->setPosition(gap, y);
    _rule->graphics().clear();
    _rule->graphics().beginFill(0x888888);
    _rule->graphics().drawRect(0, 0, inside, 2);
    _rule->graphics().endFill();
    y += 2 + gap;
    const double free = inside - _exitButton->width();
    // Centred on phones, at the right edge elsewhere.
    _exitButton->setPosition(gap + (DeviceTypeUtils::isSmartPhone() ? free / 2 : free), y);
    takeSize(width(), y + _exitButton->height() + gap);
}

void InfoPopoverContent::destroy()
{
    // Stopped before the children go, so that no tick rewrites a label that has been removed.
    _timeUpdateTimer->stop();
    removeAllChildren();
    QZContainer::destroy();
}

// The time

void InfoPopoverContent::willPopover()
{
    _timeUpdateTimer->start();
}

void InfoPopoverContent::showTime()
{
    const double elapsed = LiveElapsedTimeManager::getInstance()->timeMiliseconds;
    _time->setText(MobileLanguageManager::getValue("INFO_TIME_LABEL"_text, {Utils::getTimeFromMilliSecond(elapsed)}));
    // A longer time may wrap onto another line, which moves the rule and the button and changes
    // the height.
    layout();
}

// The way out

void InfoPopoverContent::askToExit()
{
    const auto self = share(this);  // the popover ends before the answer
    QZMobileApplication::getInstance()->hidePopoverView();
    QZActionSheet::show("CONFIRM_EXIT"_text, {},
                        {QZActionButtonInfo("LABEL_YES"_text, [self] { self->exit(); }),
                         QZActionButtonInfo("LABEL_NO"_text, {}, true)});
}

/// The room closes at once, while the servers are still being left.
void InfoPopoverContent::exit()
{
    // The notification follows without waiting for the action's end, so whoever hears it can't
    // assume that the connection is gone.
    make<DisconnectLiveAction>()->run();
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(SeminarNotificationNames::nExitFromLiveRoom,
                                                                         share(this));
}

}  // namespace aulivo
