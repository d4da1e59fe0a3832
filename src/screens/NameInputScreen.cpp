/*
 * Lets the user enter a name, checks it and hands it to the derived class. Typed names and names
 * from the settings take the same path through enter(), which calls insertUserName() and
 * gotoNextScreen() only after all checks have passed. The derived class supplies the texts, the
 * greatest length and the steps that follow.
 */
#include "screens/NameInputScreen.h"

#include <QRegularExpression>

#include "app/MobileLanguageManager.h"
#include "app/parts.h"
#include "core/StringUtils.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/time/Schedule.h"
#include "skins/Palette.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

void NameInputScreen::initialize()
{
    AbstractMobileScreen::initialize();
    setBackground(palette::page);
    constexpr auto middle = TextFormat::Align::Center;
    const auto texts = make<Component>();
    // Title, separator and caption scroll together. The field and the button are children of the
    // screen itself and stay in view however long the texts are.
    _texts = parts::addScrollPanel(*this, texts, palette::page);
    _title = parts::addLabel(*texts, boldText(24, 0x333333, middle), title());
    _separator = make<Component>();
    _separator->containment = Containment::Uncontained;
    texts->addChild(_separator);
    _caption = parts::addLabel(*texts, boldText(18, 0x000000, middle),
                               caption().isEmpty() ? "NAME_INPUT_TITLE_LABEL"_text : caption());
    _name = make<QZTextInput>();
    _name->containment = Containment::Uncontained;
    _name->addEventListener(KeyEvent::down, {this, &NameInputScreen::readKey});
    addChild(_name);
    _enterButton = parts::addButton(*this, SkinConst::EnterButtonSkin(), {this, &NameInputScreen::enter});
}

void NameInputScreen::destroy()
{
    // An open question would otherwise still lead to the exit handler of a destroyed screen.
    _exitConfirm.withdraw();
    AbstractMobileScreen::destroy();
}

void NameInputScreen::readKey(const KeyEvent& event)
{
    const auto application = QZMobileApplication::getInstance();
    // With something open over the form, the Enter key isn't meant for the form.
    const bool isCovered = application->popupView() || application->modalView();
    if (event.code() == KeyEvent::Enter && !isCovered)
        enter();
}

void NameInputScreen::enter()
{
    if (stage())
        stage()->setFocus(nullptr);  // who has entered it isn't typing any more
    // A pasted tab or line break is dropped, and the field then shows what is really used. A name
    // made only of such characters ends up empty and is refused.
    static const QRegularExpression controls(u"[\\x{00}-\\x{1F}\\x{7F}]"_s);
    const QString name = _name->text().remove(controls);
    _name->setText(name);
    const auto refuse = [this](Text why, const QStringList& arguments = {}) {
        tell("ALERT_INFORMATION_TITLE"_text, MobileLanguageManager::getValue(why, arguments));
    };
    if (name.isEmpty())
        return refuse("ERROR_NO_NAME"_text);
    // Counted in UTF-16 units: with a limit of 20, a name of 20 passes and one of 21 doesn't.
    // Length is checked before surrogate pairs, so a name with both faults is told of its length.
    if (name.size() > maxLength())
        return refuse("ERROR_USER_NAME_OVER_MAX"_text, {QString::number(maxLength())});
    if (StringUtils::hasSurrogatePair(name))
        return refuse("HAS_INVALID_CHARACTER"_text);
    // The name must be in place before the next step, which may start entering at once.
    insertUserName(name);
    gotoNextScreen();
}

void NameInputScreen::enterBySettings()
{
    // If a check refuses this name, it stays in the field for the user to correct.
    _name->setText(userName());
    enter();
}

void NameInputScreen::nApplicationBackButtonClickHandler()
{
    QZMobileApplication::getInstance()->hidePopoverView();
    _exitConfirm.ask("CONFIRM_EXIT"_text, "LABEL_YES"_text, "LABEL_NO"_text,
                     [this] { exitConfirmSheetCloseHandler(); });
}

void NameInputScreen::layout()
{
    AbstractMobileScreen::layout();
    if (!_enterButton || width() <= 0)
        return;
    const double gap = optimizeSize(15);
    _name->setWidth(std::min(optimizeSize(286), width() - optimizeSize(40)));
    const double form = gap + _name->height() + gap + _enterButton->height();
    // The texts get what the form leaves. With a height of 400, a field of 30, a button of 40 and
    // gaps of 15, form is 100 and the texts get at most 270. They then start at 15, the field at
    // 300 and the button at 345.
    const double texts = std::min(arrangeTexts(), height() - form - 2 * gap);
    _texts->setSize(width(), texts);
    _texts->setPosition(0, (height() - texts - form) / 2);
    _texts->update();
    _name->setPosition((width() - _name->width()) / 2, _texts->y() + texts + gap);
    _enterButton->setPosition((width() - _enterButton->width()) / 2, _name->y() + _name->height() + gap);
    // The flag falls with the first layout that has a width, so coming back to this screen doesn't
    // enter again. Waiting for the next frame keeps a change of screens out of the running layout.
    if (std::exchange(_isFirstLayout, false) && !userName().isEmpty())
        Schedule::instance().onNextFrame(Callback<void()>(this, &NameInputScreen::enterBySettings));
}

double NameInputScreen::arrangeTexts()
{
    // Wrapping changes the heights, so it comes before anything is placed below.
    _title->wrapWithin(width() - optimizeSize(66));
    _caption->wrapWithin(width() - optimizeSize(66));
    _separator->setSize(_title->width() + optimizeSize(20), 2);
    Graphics& line = _separator->graphics();
    // Drawn anew on every layout; without clearing, the old lines would remain underneath.
    line.clear();
    line.beginFill(0xBBBBBB);
    line.drawRect(0, 0, _separator->width(), 1);
    line.beginFill(0xFFFFFF);
    line.drawRect(0, 1, _separator->width(), 1);
    line.endFill();
    const auto place = [this](Component& part, double y) { part.setPosition((width() - part.width()) / 2, y); };
    place(*_title, 0);
    place(*_separator, _title->height() + optimizeSize(10));
    place(*_caption, _separator->y() + _separator->height() + optimizeSize(15));
    return _texts->getScrollContent()->bounds().bottom();
}

}  // namespace aulivo
