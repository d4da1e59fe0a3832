#include "gallery/GalleryScreen.h"

#include "runtime/input/PointerEvent.h"
#include "runtime/kit/CheckBox.h"
#include "runtime/kit/PushButton.h"
#include "skins/SeekBarFillSkin.h"
#include "skins/SeekBarThumbSkin.h"
#include "skins/SeekBarTrackSkin.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "ui/QZActionSheet.h"
#include "ui/QZAlert.h"
#include "ui/QZLabel.h"
#include "ui/QZLabelButton.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"
#include "ui/QZTextInput.h"
#include "ui/Seekbar.h"

namespace aulivo {
namespace {

constexpr auto sentence = "The seminar has not begun yet. Please enter the room when it starts.";

std::shared_ptr<QZScreen> widgets()
{
    const auto screen = make<QZScreen>();
    screen->setBackgroundColors({0xEDEDED});
    screen->setBackgroundVisible(true);
    const auto input = make<QZTextInput>();
    input->setWidth(QZMobileUtil::optimizeSize(280));
    screen->addChild(input);
    const auto bar = make<Seekbar>(0.5);
    bar->setTrackSkin(make<SeekBarTrackSkin>());
    bar->setFillSkin(make<SeekBarFillSkin>());
    bar->setThumbSkin(make<SeekBarThumbSkin>());
    bar->setSize(QZMobileUtil::optimizeSize(280), QZMobileUtil::optimizeSize(28));
    bar->setValue(40);
    screen->addChild(bar);
    for (const char* name : {"PlaySkin", "InfoButtonSkin", "EnterButtonSkin", "MenuButtonSkin"}) {
        const auto button = make<PushButton>();
        button->setSkin(make<SkinBase>(*SkinConst::data().find(name)));
        screen->addChild(button);
    }
    const auto check = make<CheckBox>();
    check->setSkin(make<SkinBase>(SkinConst::data().CheckBoxSkin()));
    screen->addChild(check);
    return screen;
}

std::shared_ptr<QZContainer> popover()
{
    const auto view = make<QZContainer>();
    view->setSize(QZMobileUtil::optimizeSize(280), QZMobileUtil::optimizeSize(160));
    view->setBackgroundVisible(true);
    return view;
}

}  // namespace

void GalleryScreen::initialize()
{
    QZScreen::initialize();
    setBackgroundColors({0xEDEDED});
    setBackgroundVisible(true);
    const auto application = QZMobileApplication::getInstance();
    add("alert", [] { QZAlert::show("A title", sentence, "OK", {"Later", "No, never"}); });
    add("notice", [] { QZNotify::notify(sentence, "A title"); });
    add("sheet", [] {
        QZActionSheet::show("A title", sentence, {QZActionButtonInfo("Leave"), QZActionButtonInfo("Stay")});
    });
    add("widgets", [application] { application->pushView(widgets(), true); });
    add("modal", [application] { application->presentModalView(widgets()); });
    add("popover", [application] { application->showPopoverView(popover()); });
}

void GalleryScreen::add(const QString& name, const std::function<void()>& show)
{
    const auto button = make<QZLabelButton>();
    button->setLabel(name);
    button->fitLabel();
    button->addEventListener(PointerEvent::click, show);
    _shows.emplace_back(name, show);
    _buttons.push_back(button);
    addChild(button);
}

void GalleryScreen::open(const QString& name)
{
    for (const auto& [known, show] : _shows) {
        if (known == name)
            show();
    }
}

void GalleryScreen::draw()
{
    QZScreen::draw();
    double y = QZMobileUtil::optimizeSize(20);
    for (const auto& button : _buttons) {
        button->setPosition(QZMobileUtil::optimizeSize(20), y);
        y += button->height() + QZMobileUtil::optimizeSize(12);
    }
}

}  // namespace aulivo
