/*
 * Adds a masked key field and a button to the left column of the staff's panel, as the way to two
 * stream requests. The manager gets the build's key at the start, and a click compares the typed
 * text with it. A match opens a sheet where one request can be picked; other text ends the click
 * without a message.
 */
#include "qstaff/LiveQstaffPanel.h"

#include "qstaff/LiveQstaffManager.h"
#include "qstaff/QstaffLabelButton.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/Spacer.h"
#include "ui/QZActionButtonInfo.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using Manager = LiveQstaffManager;
using QZMobileUtil::optimizeSize;

void LiveQstaffPanel::initialize()
{
    QstaffPanel::initialize();
    Manager::getInstance()->setCdnDebugUnlockKey(DEVELOPPER_KEY);
}

void LiveQstaffPanel::destroy()
{
    // The sheet is a member that is not added as a child here, so it is withdrawn separately from
    // the base class's clearing of children.
    _debugSheet.withdraw();
    QstaffPanel::destroy();
}

std::shared_ptr<QstaffManager> LiveQstaffPanel::createManager() const
{
    return Manager::getInstance();
}

void LiveQstaffPanel::createLeftInfo()
{
    QstaffPanel::createLeftInfo();
    _keyInput = make<QZTextInput>();
    _keyInput->setPassword(true);
    _keyInput->setSize(optimizeSize(110), buttonHeight());
    const auto button = createButton(optimizeSize(70), buttonHeight(), u"debug"_s);
    button->addEventListener(PointerEvent::click, {this, &LiveQstaffPanel::debug});
    constexpr double frame = 10;  // sticks out at the right of the input
    putBesideDevInfo({_keyInput, make<Spacer>(frame, SizeUnit::Pixels), button});
}

void LiveQstaffPanel::debug()
{
    if (!Manager::getInstance()->isCdnDebugUnlockKey(_keyInput->text()))
        return;
    // Wraps a request in a callback that looks up the manager when it runs, and passes the build's
    // key rather than the typed text.
    const auto send = [](void (Manager::*request)(const QString&, const QString&) const) {
        return [request] { (*Manager::getInstance().*request)(DEVELOPPER_KEY, Manager::TYPE_PRESENTER_MOBILE); };
    };
    _debugSheet.ask(
        {}, u"This operation is very dangerous,\nedge switching will occur.\n\nReally execute?"_s,
        {QZActionButtonInfo(u"Send delay"_s, send(&Manager::requestSendDelay)),
         QZActionButtonInfo(u"Send EFO"_s, send(&Manager::requestSendEfo)), QZActionButtonInfo(u"CANCEL"_s, {}, true)});
}

}  // namespace aulivo
