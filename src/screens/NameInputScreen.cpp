#include "screens/NameInputScreen.h"

#include <QRegularExpression>

#include "app/MobileLanguageManager.h"
#include "app/parts.h"
#include "core/StringUtils.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/time/Schedule.h"
#include "ui/QZAlert.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

void NameInputScreen::initialize()
{
    AbstractMobileScreen::initialize();
    setBackgroundColors({0xEDEDED});
    setBackgroundVisible(true);
    constexpr auto middle = TextFormat::Align::Center;
    _title = parts::addLabel(*this, boldText(24, 0x333333, middle), title());
    _separator = make<Component>();
    _separator->containment = Containment::Uncontained;
    addChild(_separator);
    _caption = parts::addLabel(
        *this, boldText(18, 0x000000, middle),
        caption().isEmpty() ? MobileLanguageManager::getValue(Text::NAME_INPUT_TITLE_LABEL) : caption());
    _name = make<QZTextInput>();
    _name->containment = Containment::Uncontained;
    _name->addEventListener(KeyEvent::down, {this, [this](const KeyEvent& event) {
                                                 const auto application = QZMobileApplication::getInstance();
                                                 const bool isCovered =
                                                     application->popupView() || application->modalView();
                                                 if (event.code() == KeyEvent::Enter && !isCovered)
                                                     enter();
                                             }});
    addChild(_name);
    _enterButton = parts::addButton(*this, SkinConst::EnterButtonSkin(), {this, &NameInputScreen::enter});
}

void NameInputScreen::destroy()
{
    _exitConfirm.withdraw();
    AbstractMobileScreen::destroy();
}

void NameInputScreen::enter()
{
    static const QRegularExpression controls(u"[\\x{00}-\\x{1F}\\x{7F}]"_s);
    const QString name = _name->text().remove(controls);
    _name->setText(name);
    const auto refuse = [](Text why, const QStringList& arguments = {}) {
        QZAlert::show(MobileLanguageManager::getValue(Text::ALERT_INFORMATION_TITLE),
                      MobileLanguageManager::getValue(why, arguments));
    };
    if (name.isEmpty())
        return refuse(Text::ERROR_NO_NAME);
    if (name.size() > maxLength())
        return refuse(Text::ERROR_USER_NAME_OVER_MAX, {QString::number(maxLength())});
    if (StringUtils::hasSurrogatePair(name))
        return refuse(Text::HAS_INVALID_CHARACTER);
    insertUserName(name);
    gotoNextScreen();
}

void NameInputScreen::enterBySettings()
{
    _name->setText(userName());
    enter();
}

void NameInputScreen::nApplicationBackButtonClickHandler()
{
    QZMobileApplication::getInstance()->hidePopoverView();
    _exitConfirm.ask(Text::CONFIRM_EXIT, Text::LABEL_YES, Text::LABEL_NO, [this] { exitConfirmSheetCloseHandler(); });
}

void NameInputScreen::layout()
{
    AbstractMobileScreen::layout();
    if (!_enterButton || width() <= 0)
        return;
    _title->wrapWithin(width() - optimizeSize(66));
    _caption->wrapWithin(width() - optimizeSize(66));
    _name->setWidth(std::min(optimizeSize(286), width() - optimizeSize(40)));
    _separator->setSize(_title->width() + optimizeSize(20), 2);
    Graphics& line = _separator->graphics();
    line.clear();
    line.beginFill(0xBBBBBB);
    line.drawRect(0, 0, _separator->width(), 1);
    line.beginFill(0xFFFFFF);
    line.drawRect(0, 1, _separator->width(), 1);
    line.endFill();

    const std::pair<Component*, double> rows[] = {
        {_title.get(), 10}, {_separator.get(), 15}, {_caption.get(), 15}, {_name.get(), 15}, {_enterButton.get(), 0}};
    double total = 0;
    for (const auto& [row, gap] : rows)
        total += row->height() + optimizeSize(gap);
    double y = std::max(0.0, (height() - total) / 2);
    for (const auto& [row, gap] : rows) {
        row->setPosition((width() - row->width()) / 2, y);
        y += row->height() + optimizeSize(gap);
    }
    if (std::exchange(_isFirstLayout, false) && !userName().isEmpty())
        Schedule::instance().onNextFrame(Callback<void()>(this, &NameInputScreen::enterBySettings));
}

}  // namespace aulivo
