/*
 * Runs the whole client on a simulated stage and operates it the way a user does. The constructor
 * starts it and waits until it is up. Later steps use await(), which returns once a condition
 * holds and otherwise throws with the texts on the screen. Taps, typing and answers look for their
 * target in the topmost layer first, as shown() determines it. Longer ways such as enterRoom() are
 * built from these steps and follow the order of the screens.
 */
#include "walk/Client.h"

#include <QCoreApplication>
#include <optional>

#include "account/settings/SettingsSubTitleHeader.h"
#include "app/MainModelLocator.h"
#include "app/PermissionQuestion.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "core/DeviceTypeUtils.h"
#include "mobile/controls.h"
#include "program/Services.h"
#include "qstaff/QstaffComponent.h"
#include "qstaff/QstaffPanel.h"
#include "runtime/files/Folders.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Device.h"
#include "runtime/platform/Presence.h"
#include "runtime/platform/ProcessEvents.h"
#include "runtime/time/Schedule.h"
#include "screens/LiveScreen.h"
#include "screens/NameInputScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZActionSheet.h"
#include "ui/QZAlert.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZTextInput.h"

namespace aulivo::testing {
namespace {

std::shared_ptr<QZMobileApplication> application()
{
    return QZMobileApplication::getInstance();
}

std::shared_ptr<PermissionQuestion> permissionQuestion()
{
    return findVisible<PermissionQuestion>(*application()->stage());
}

}  // namespace

Client::Client(const QString& storage)
{
    // Set before the client is built, so that it starts with the storage of this test; an empty
    // name means the folder this object holds.
    folders::setStorage(storage.isEmpty() ? _folder.path() : storage);
    QCoreApplication::setApplicationVersion("1.23.0");  // the service asks older ones to be renewed
    // A device chosen before is kept. Otherwise the environment names one, with a tablet as the
    // default.
    const bool isDeviceChosen = Device::current().window.has_value();
    if (!isDeviceChosen)
        Device::setCurrent(Device::fromOption(qEnvironmentVariable("AULIVO_TEST_DEVICE", u"tablet"_s)).value());
    const QSize size = *Device::current().window;
    stage = make<Stage>(size.width(), size.height());
    root = make<Aulivo>(stage, make<Services>());
    await("start", [] { return MainModelLocator::getInstance()->runCompleted; });
}

Client::~Client()
{
    // The client goes before the stage it stands on, and the singletons after both.
    root = nullptr;
    stage = nullptr;
    Singletons::clearAllBut<Schedule>();  // the service goes on
    folders::setStorage({});
}

void Client::await(const char* what, const std::function<bool()>& condition)
{
    if (waitFor(condition))
        return;
    QStringList texts;
    // Never matches, so the search goes on through the visible texts and collects them for the
    // message.
    const auto note = [&](const TextField& field) {
        texts += field.text();
        return false;
    };
    // shown() falls back on the main container, which may not be there yet if the start itself
    // fails.
    if (application()->mainContainer())
        (void)findVisible<TextField>(shown(), note);
    throw Error(u"This did not come: %1. Instead there is: %2"_s.arg(QString::fromUtf8(what), texts.join(u" | "_s)));
}

// What the user does

void Client::open(const QString& invocation)
{
    root->invokeProcess({invocation});
}

void Client::tap(const Node& node) const
{
    const auto middle = [&] { return node.toStage(node.bounds().center()); };
    // Empty at first, so that a node below the edge gets at least one turn of the wheel. On a
    // stage 600 high it scrolls until the middle is at 580 or above, or until a turn no longer
    // moves it.
    std::optional<double> last;
    while (middle().y() > stage->height() - 20 && middle().y() != last) {  // a long form, as long as it moves
        last = middle().y();
        stage->wheelTurned({stage->width() / 2, stage->height() / 2}, -1);
        letPass(20);
    }
    touch(middle());
}

void Client::tapLabel(const QString& label) const
{
    const auto button =
        findVisible<LabelButton>(shown(), [&](const LabelButton& candidate) { return candidate.label() == label; });
    if (!button)
        throw Error(u"There is no button "_s + label);
    tap(*button);
}

void Client::tapAt(double x, double y) const
{
    touch({x * stage->width(), y * stage->height()});
}

/// With a finger, which drifts meanwhile. What has only just come takes no tap: if it stays, somebody taps once more.
void Client::touch(QPointF place) const
{
    // 1.4 mm in dots, about 8.8 at 160 dots per inch. Half of it comes with the move, the rest
    // with the release.
    const double drift = 1.4 / 25.4 * Device::current().dotsPerInch;  // as far as phones overlook it
    const auto finger = make<Object>();
    bool isTaken = false;
    for (const bool isOnTheWay : {false, true})
        stage->addEventListener(PointerEvent::press, {finger.get(), [&] { isTaken = true; }}, isOnTheWay);
    const auto meant = stage->nodeAt(place);
    // Taps again only while the same node is at the place; otherwise the next tap would hit
    // something that wasn't meant.
    for (int tries = 0; tries < 3 && !isTaken && stage->nodeAt(place) == meant; ++tries) {
        stage->pointerPressed(place);
        stage->pointerMoved(place + QPointF(0, drift / 2));
        stage->pointerReleased(place + QPointF(0, drift));
        if (!isTaken)
            letPass(500);
    }
}

void Client::tap(const SkinClassSet& skin)
{
    await("the control", [&] { return shows(skin); });
    letPass(50);  // until it is where it will stay
    // Looked up again after the wait, as the control may have been replaced or have gone.
    const auto control = find(skin);
    if (!control)
        throw Error("The control has gone again.");
    tap(*control);
}

void Client::answer(int button)
{
    await("the question", asks);
    letPass(350);  // sheets slide in
    // Counts down over the visible buttons, so 0 takes the first. With 1 the first is passed over
    // while left falls to 0, and the second matches. type() and openSettings() choose their field
    // and part likewise.
    int left = button;
    const auto found = findVisible<LabelButton>(shown(), [&](const LabelButton&) { return left-- == 0; });
    if (!found)
        throw Error("There is no such answer.");
    tap(*found);
}

void Client::type(const QString& text, int field)
{
    letPass(500);  // nobody's hand is there as soon as a screen is
    int left = field;
    const auto input = findVisible<QZTextInput>(shown(), [&](const QZTextInput&) { return left-- == 0; });
    if (!input)
        throw Error("There is nothing to type into.");
    tap(*input);
    // Setting the text would work without the cursor too, so a field that a user couldn't type
    // into has to be caught here.
    if (stage->focus() != input->textField())
        throw Error("The field doesn't take the cursor.");
    input->setText(text);
}

void Client::pressKey(int keyCode) const
{
    stage->keyPressed(keyCode);
    stage->keyReleased(keyCode);
}

void Client::pressBack()
{
    pressKey(KeyEvent::Back);
}

void Client::swipe(int direction)
{
    const double y = stage->height() * 0.7;
    // Direction 1 moves the finger to the left: on a width of 400 from 240 to 80 in four steps of
    // 40. Direction -1 goes from 160 to 320.
    const double from = stage->width() * (direction > 0 ? 0.6 : 0.4);
    stage->pointerPressed({from, y});
    for (int step = 1; step <= 4; ++step)
        stage->pointerMoved({from - direction * stage->width() * 0.1 * step, y});
    stage->pointerReleased({from - direction * stage->width() * 0.4, y});
    letPass(800);  // the page slides out, and the next one in
}

void Client::resize(QSize size) const
{
    stage->resize(size.width(), size.height());
}

void Client::toBackground()
{
    Presence::getInstance()->set(Presence::Sign::Elsewhere, true);
}

void Client::toForeground()
{
    Presence::getInstance()->set(Presence::Sign::Elsewhere, false);
}

void Client::closeWindow()
{
    ProcessEvents::getInstance()->dispatchEvent(ProcessEvents::exiting);
}

// What the user sees

std::shared_ptr<QZScreen> Client::screen() const
{
    return application()->currentScreen();
}

std::shared_ptr<Node> Client::find(const SkinClassSet& skin)
{
    if (const auto control = findSkin(shown(), skin))
        return control;
    // A control may also stand directly on the stage, outside what shown() gives. The first
    // visible one there is taken and must wear the skin.
    const auto isAboveAll = [](const SkinnableComponent& control) { return control.parent() == control.stage(); };
    const auto control = findVisible<SkinnableComponent>(*application()->stage(), isAboveAll);
    return control && std::dynamic_pointer_cast<SkinBase>(control->skin())->skinClass == skin ? control : nullptr;
}

bool Client::shows(const SkinClassSet& skin) const
{
    return find(skin) != nullptr;
}

bool Client::asks()
{
    return asksForPermission() || dynamic_cast<const QZAlert*>(&shown()) ||
           dynamic_cast<const QZActionSheet*>(&shown());
}

bool Client::asksForPermission()
{
    return permissionQuestion() != nullptr;
}

// Gives the topmost view. The reference is good only as long as that view lives, so ask again
// after a step that may close it.
const Node& Client::shown()
{
    if (const auto question = permissionQuestion())
        return *question;
    const auto app = application();
    // A higher index among siblings is drawn later and so lies above. A modal view goes before a
    // popup only if its layer is the higher one; otherwise popup and popover come first.
    const auto heightOf = [](const auto& layer) { return layer->parent()->childIndex(layer.get()); };
    if (app->modalView() && heightOf(app->modalContainer()) > heightOf(app->popupContainer()))
        return *app->modalView();
    if (app->popupView())
        return *app->popupView();
    if (app->popoverView())
        return *app->popoverView();
    if (app->modalView())
        return *app->modalView();
    return *app->mainContainer();
}

bool Client::isPhone()
{
    return DeviceTypeUtils::isSmartPhone();
}

std::shared_ptr<QZLabel> Client::findText(const QString& text)
{
    return findVisible<QZLabel>(shown(), [&](const QZLabel& label) { return label.text() == text; });
}

SkinClassSet Client::keyButton()
{
    return isPhone() ? SkinConst::MenuKeyButtonSpSkin() : SkinConst::MenuKeyButtonSkin();
}

SkinClassSet Client::checkButton()
{
    return isPhone() ? SkinConst::MenuCheckButtonSpSkin() : SkinConst::MenuCheckButtonSkin();
}

SkinClassSet Client::contentsButton()
{
    return isPhone() ? SkinConst::MenuContentsButtonSpSkin() : SkinConst::MenuContentsButtonSkin();
}

// Ways

void Client::openSettings(int part)
{
    if (!findVisible<SettingsSubTitleHeader>(shown()))
        tap(SkinConst::SettingButtonSkin());
    int left = part;
    const auto header =
        findVisible<SettingsSubTitleHeader>(shown(), [&](const SettingsSubTitleHeader&) { return left-- == 0; });
    if (!header->selected())
        tap(*header);
    letPass(100);
}

void Client::enterAccount(const QString& id, const QString& password)
{
    type(id, 0);
    type(password, 1);
    tap(SkinConst::LoginButtonSkin());
}

void Client::enterName(const QString& name)
{
    await("the name's screen", [this] { return isAt<NameInputScreen>(); });
    type(name);
    tap(SkinConst::EnterButtonSkin());
    allowDevices();
}

void Client::allowDevices()
{
    // Questions may follow one another, so it looks again after each answer.
    while (asksForPermission())
        answer();
}

void Client::enterRoom(const QString& invocation)
{
    enterRoomWithWindows(invocation);
    closeWindows();
}

void Client::enterRoomWithWindows(const QString& invocation)
{
    open(invocation);
    enterName();
    await("the room", [this] { return isAt<LiveScreen>(); });
    letPass(600);
}

void Client::closeWindows()
{
    for (const auto& closing : {SkinConst::CloseButtonSkin(), SkinConst::CancelButtonSkin()}) {
        // Several windows may be open, so it goes on until no such button is found. The wait lets
        // a closing window go before the next look.
        while (shows(closing)) {
            tap(closing);
            letPass(400);
        }
    }
}

void Client::awaitQuestionnaire() const
{
    await("the questionnaire", [this] { return shows(SkinConst::FormEnqueteButtonSkin()); });
    letPass(500);
}

void Client::openStaffPanel() const
{
    for (const int key : QstaffComponent::AUTH_KEYS) {
        // The keys are tapped in the order of the list: LEFT at 0.3 of the width, anything else at
        // 0.7.
        tapAt(key == QstaffComponent::LEFT ? 0.3 : 0.7, 0.5);
        letPass(100);
    }
    if (!findVisible<QstaffPanel>(shown()))
        throw Error("The staff's panel stays shut.");
}

void Client::turnTo(const std::function<bool()>& isSeen)
{
    constexpr int mostPages = 6;
    // Turns at most six times and reports no error if the thing still isn't seen, so the caller
    // has to check.
    for (int i = 0; i < mostPages && !isSeen(); ++i) {
        if (isPhone())
            swipe(1);
        else
            tap(SkinConst::LayoutSwitchingButtonSkin());
    }
}

void Client::showPeople()
{
    turnTo([] { return findVisible<LivePresenterSeatComponent>(shown()) != nullptr; });
}

}  // namespace aulivo::testing
