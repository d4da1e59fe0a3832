/*
 * Shows a screen of buttons that each bring up one widget, dialog or seminar view. The free
 * functions build sample screens with fixed content, and initialize registers these and the live
 * components by name through add. A name and its action go to _shows and the button to _buttons,
 * so a click and open() run the same action. The actions make their views anew whenever they run,
 * and draw sets the buttons out in columns.
 */
#include "gallery/GalleryScreen.h"

#include "app/MobileLanguageManager.h"
#include "components/chat/LiveTextChatComponent.h"
#include "components/polls/LiveQuickEnquetePopoverViewContent.h"
#include "components/questionnaires/LiveFormEnqueteScreen.h"
#include "components/room/InfoPopoverContent.h"
#include "components/room/LiveBannerComponent.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "gallery/LiveRoomView.h"
#include "gallery/OwnCameraView.h"
#include "gallery/SeminarPage.h"
#include "gallery/StreamsView.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/CheckBox.h"
#include "runtime/kit/List.h"
#include "runtime/kit/PushButton.h"
#include "service/seminar/questionnaire.h"
#include "skins/Palette.h"
#include "skins/SeekBarFillSkin.h"
#include "skins/SeekBarThumbSkin.h"
#include "skins/SeekBarTrackSkin.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "ui/QZActionSheet.h"
#include "ui/QZAlert.h"
#include "ui/QZLabel.h"
#include "ui/QZLabelButton.h"
#include "ui/QZLabelPicker.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"
#include "ui/QZScrollPanel.h"
#include "ui/QZTextInput.h"
#include "ui/Seekbar.h"

namespace aulivo {
namespace {

constexpr auto sentence = "The seminar has not begun yet. Please enter the room when it starts.";

// The common ground of the sample screens. pickers() counts on this padding when it works out its
// width.
std::shared_ptr<QZScreen> page()
{
    const auto screen = make<QZScreen>();
    screen->setBackground(palette::page);
    screen->setPadding(QZMobileUtil::optimizeSize(10));
    return screen;
}

// Serves both "widgets" and "modal", so it has to give a new screen at each call.
std::shared_ptr<QZScreen> widgets()
{
    const auto screen = page();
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
    for (const char* name : {"ChatInputButtonSkin", "InfoButtonSkin", "EnterButtonSkin", "MenuButtonSkin"}) {
        const auto button = make<PushButton>();
        // The result of find() is dereferenced at once, so each name in the list must be a key of
        // SkinConst::data().
        button->setSkin(make<SkinBase>(*SkinConst::data().find(name)));
        screen->addChild(button);
    }
    const auto check = make<CheckBox>();
    check->setSkin(make<SkinBase>(SkinConst::CheckBoxSkin()));
    screen->addChild(check);
    return screen;
}

std::shared_ptr<QZScreen> pickers()
{
    const auto screen = page();
    // Makes 30 rows from step to 30 * step: 128 gives "128kbps" to "3840kbps". QString::number
    // keeps six significant digits, so 3 * 0.1, which is slightly more than 0.3 in binary, still
    // reads "0.3sec".
    const auto column = [](const QString& unit, double step) {
        Value rows = Value::list();
        for (int i = 1; i <= 30; ++i)
            rows.append(Value::record({{"label", QString::number(i * step) + unit}}));
        return rows;
    };
    const auto texts = MobileLanguageManager::getInstance();
    // At most 500 wide, and on a narrow stage as wide as the page leaves free: the 20 taken off
    // are the padding of 10 on both sides.
    const auto picker = make<QZLabelPicker>(
        std::vector<QZLabelPickerRowData>{
            {texts->getValue("LABEL_BANDWITDH_CHECKER"_text), column("kbps", 128)},
            {texts->getValue("LABEL_LIVE_BUFFER_CHECKER"_text), column("sec", 0.1)},
            {texts->getValue("LABEL_ONDEMAND_BUFFER_CHECKER"_text), column("sec", 0.1)},
            {texts->getValue("LABEL_DURATION_CHECKER"_text), column("min", 1)},
        },
        std::min(QZMobileUtil::optimizeSize(500),
                 QZMobileApplication::getInstance()->stageSize().width() - QZMobileUtil::optimizeSize(20)));
    // One index for each column in the order above, counted from 0: 256kbps, 2.1sec, 0.1sec and
    // 2min. With 30 rows, 29 is the highest.
    picker->setSelectedIndices({1, 20, 0, 1});
    screen->addChild(picker);
    const auto below = make<QZLabel>();
    below->setText(sentence);
    // Takes the width from the picker, which therefore has to be made before this label.
    below->wrapWithin(picker->width());
    screen->addChild(below);
    return screen;
}

/// What the user has seen before, as the history shows it.
class GalleryRow final : public CellRenderer {
protected:
    void initialize() override
    {
        CellRenderer::initialize();
        _icon->setSkin(make<SkinBase>(SkinConst::OndemandIconSkin()));
        _button->setSkin(make<SkinBase>(SkinConst::ViewingButtonSkin()));
        // The three parts have different types; the list turns them into pointers to Node, so that
        // one loop can add them in this order.
        for (const auto& part : std::initializer_list<std::shared_ptr<Node>>{_icon, _title, _button})
            addChild(part);
    }
    void draw() override
    {
        const double margin = QZMobileUtil::optimizeSize(15);
        // A chosen row that is pressed counts as chosen, so its colour wins over the one for
        // pressing.
        const bool isChosen = state() == ControlState::selected || state() == ControlState::downSelected;
        // Without this, every redraw would add its shapes on top of the earlier ones.
        graphics().clear();
        graphics().beginFill(isChosen ? 0xBFD7F0 : state() == ControlState::down ? 0xDDDDDD : 0xEDEDED);
        graphics().drawRect(0, 0, width(), height());
        graphics().beginFill(0xC4C4C4);
        // The dividing line lies inside the row: at a height of 65 it fills the last unit, from 64
        // to 65.
        graphics().drawRect(0, height() - 1, width(), 1);
        // The text is set first because the lines below centre the title by its height.
        _title->setText(data().toText());
        _icon->setPosition(margin, (height() - _icon->height()) / 2);
        // Margin, icon, margin: with a margin of 15 and an icon 30 wide the title starts at 60.
        // The button is reckoned from the right edge instead, so a change of width moves it but
        // not the title.
        _title->setPosition(2 * margin + _icon->width(), (height() - _title->height()) / 2);
        _button->setPosition(width() - _button->width() - margin, (height() - _button->height()) / 2);
    }

private:
    std::shared_ptr<SkinnableComponent> _icon = make<SkinnableComponent>();
    std::shared_ptr<QZLabel> _title = make<QZLabel>();
    std::shared_ptr<PushButton> _button = make<PushButton>();
};

std::shared_ptr<QZScreen> rows()
{
    const auto screen = page();
    // The list gets a function that makes rows, not the rows themselves, and so decides itself
    // when it needs one.
    const auto list = make<List>(QZMobileUtil::optimizeSize(65), [] { return make<GalleryRow>(); });
    for (int i = 1; i <= 50; ++i)
        list->addItem(
            u"%1 %2"_s.arg(MobileLanguageManager::getInstance()->getValue("LABEL_HEADER_HISTORY"_text)).arg(i));
    // Comes after the loop, so that the index has an item to point to.
    list->setSelectedIndex(2);
    list->layoutSize = 100;
    screen->addChild(list);
    return screen;
}

std::shared_ptr<QZScreen> scrolling()
{
    const auto screen = page();
    const QString words = MobileLanguageManager::getInstance()->getValue("ERROR_OF_LOGIN_RESULT_INVALID_VALUE"_text);
    // The text is 300 wide in both panels. The marked one, at 310, has room for it and scrolls
    // only up and down; the other, at 200, leaves 100 hidden at the side and so scrolls both ways.
    for (const bool isMarked : {true, false}) {
        const auto panel = make<QZScrollPanel>();
        panel->setSize(QZMobileUtil::optimizeSize(isMarked ? 310 : 200), QZMobileUtil::optimizeSize(200));
        panel->setScrollDirection(isMarked ? QZScrollPanel::Direction::Vertical : QZScrollPanel::Direction::Both);
        panel->setScrollMarker(isMarked);
        panel->setUseMouseWheel(true);
        panel->setBorderColor(0x9AA0A8);
        const auto text = make<QZLabel>();
        text->setWordWrap(true);
        text->setWidth(QZMobileUtil::optimizeSize(300));
        // Repeated so that there is far more text than the sentence alone, and with it something
        // to scroll.
        text->setText(words.repeated(20));
        panel->setScrollContent(text);
        screen->addChild(panel);
    }
    return screen;
}

std::shared_ptr<QZContainer> popover()
{
    const auto view = make<QZContainer>();
    view->setSize(QZMobileUtil::optimizeSize(280), QZMobileUtil::optimizeSize(160));
    // The container has no children, so its background is all there is to see.
    view->setBackgroundVisible(true);
    return view;
}

}  // namespace

void GalleryScreen::initialize()
{
    QZScreen::initialize();
    setBackground(palette::page);
    // The actions below run long after initialize has returned, so they capture this by value and
    // not by reference.
    const auto application = QZMobileApplication::getInstance();
    add("alert", [] { QZAlert::show("A title", sentence, "OK", {"Later", "No, never"}); });
    add("notice", [] { QZNotify::notify(sentence, "A title"); });
    add("sheet",
        [] { QZActionSheet::show("A title", sentence, {QZActionButtonInfo("Leave"), QZActionButtonInfo("Stay")}); });
    add("widgets", [application] { application->pushView(widgets(), true); });
    add("list", [application] { application->pushView(rows(), true); });
    add("picker", [application] { application->pushView(pickers(), true); });
    add("scrolling", [application] { application->pushView(scrolling(), true); });
    add("modal", [application] { application->presentModalView(widgets()); });
    add("popover", [application] { application->showPopoverView(popover()); });
    // SeminarPage takes a function that makes the view, not a finished view, and so the page
    // settles when the view comes into being.
    add("streams",
        [application] { application->pushView(make<SeminarPage>([] { return make<StreamsView>(); }), true); });
    add("own camera", [application] {
        application->pushView(make<SeminarPage>([] { return make<OwnCameraView>(); }, "Maria speaks"), true);
    });
    add("chat", [application] {
        application->pushView(make<SeminarPage>([] { return make<LiveTextChatComponent>(); }), true);
    });
    add("poll", [application] {
        // The poll is a popup of the application and not a part of the page. The function shows it
        // on the side and returns an empty component, as the page wants one. The camera settings
        // and the information below work the same way.
        application->pushView(make<SeminarPage>(
                                  [application] {
                                      application->showPopupView(make<LiveQuickEnquetePopoverViewContent>());
                                      return make<Component>();
                                  },
                                  "the poll asks \"Can you hear me?\""),
                              true);
    });
    add("questionnaire", [application] {
        // Needs no seminar page: the form is parsed from the UTF-16 text of the service's
        // questionnaire at each click.
        application->showPopupView(
            make<LiveFormEnqueteScreen>(FormEnqueteData::parse(QString::fromUtf16(service::questionnaire)), 1));
    });
    // make<LiveRoomView> needs no arguments here and can itself serve as the function, without a
    // lambda around it. The banners and the board do the same.
    add("room", [application] { application->pushView(make<SeminarPage>(make<LiveRoomView>), true); });
    add("camera settings", [application] {
        application->pushView(make<SeminarPage>([] {
                                  CamMicSettingsContent::show();
                                  return make<Component>();
                              }),
                              true);
    });
    add("information", [application] {
        application->pushView(make<SeminarPage>([application] {
                                  application->showPopoverView(make<InfoPopoverContent>(), nullptr, {},
                                                               InfoPopoverContent::place(), false);
                                  return make<Component>();
                              }),
                              true);
    });
    add("banners", [application] { application->pushView(make<SeminarPage>(make<LiveBannerComponent>), true); });
    add("board", [application] { application->pushView(make<SeminarPage>(make<LiveWhiteboardComponent>), true); });
}

// Names should differ, since open() finds an action by its name alone.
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
    // An unknown name does nothing, and a name given twice would run both actions. The loop is
    // still walking through _shows while an action runs, so actions must not add entries to it.
    for (const auto& [known, show] : _shows) {
        if (known == name)
            show();
    }
}

void GalleryScreen::draw()
{
    QZScreen::draw();
    const double margin = QZMobileUtil::optimizeSize(20);
    QPointF place(margin, margin);
    for (const auto& button : _buttons) {
        // A button that would cross the lower edge starts a new column. At a scale of 1, a height
        // of 100 and buttons 30 high, the first two stand at y = 20 and 62; the third would reach
        // from 104 to 134 and goes to x = 200, y = 20. Columns are 180 apart whatever the labels
        // measure, so names have to be short.
        if (place.y() + button->height() > height())
            place = {place.x() + QZMobileUtil::optimizeSize(180), margin};
        button->setPosition(place.x(), place.y());
        // ry() gives a reference to y, so this moves place itself for the next button.
        place.ry() += button->height() + QZMobileUtil::optimizeSize(12);
    }
}

}  // namespace aulivo
