#include "components/room/LiveRoomWindows.h"

#include "app/WebBrowserFactory.h"
#include "components/polls/PollGuide.h"
#include "components/questionnaires/QuestionnaireGuide.h"
#include "components/speaking/AudienceRemarkContent.h"
#include "components/speaking/AudienceRemarkGuide.h"
#include "components/speaking/AudienceRemarkStopButton.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "ui/QZActionSheet.h"
#include "ui/QZApplicationEvent.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {
namespace {

std::shared_ptr<QZMobileApplication> application()
{
    return QZMobileApplication::getInstance();
}

template <class Window>
bool is(const QZScreen& window)
{
    return dynamic_cast<const Window*>(&window) != nullptr;
}

/// The user opens the settings from there.
bool mayCover(const QZScreen& coming, const QZScreen& present)
{
    return !is<AudienceRemarkContent>(present) || is<AudienceRemarkContent>(coming) ||
           is<CamMicSettingsContent>(coming);
}

}  // namespace

void LiveRoomWindows::initialize()
{
    application()->mayCoverPopup = mayCover;
    application()->addEventListener(QZApplicationEvent::DID_POPUP, {this, [] { didOpen(); }});
    _stopButton = make<AudienceRemarkStopButton>();
    application()->stage()->addChild(_stopButton);  // also while the keyboard pushes all layers up
    _polls = make<PollGuide>();
    _questionnaires = make<QuestionnaireGuide>();
    _speaking = make<AudienceRemarkGuide>();
}

void LiveRoomWindows::destroy()
{
    if (!_speaking)
        return;
    application()->removeEventListenersOf(this);
    std::exchange(_speaking, nullptr)->destroy();
    _questionnaires->destroy();
    _polls->destroy();
    _stopButton->destroy();
    application()->stage()->removeChild(_stopButton.get());
    WebBrowserFactory::forceHide();
    application()->hidePopoverView();
    application()->presentModalView(nullptr, false);
    application()->mayCoverPopup = {};
}

void LiveRoomWindows::didOpen()
{
    endTyping();
    if (const auto question = std::dynamic_pointer_cast<QZActionSheet>(application()->modalView()))
        question->withdraw();
}

bool LiveRoomWindows::endTyping()
{
    const auto stage = application()->stage();
    const bool isTyping = stage->focus() != nullptr;
    stage->setFocus(nullptr);
    return isTyping;
}

void LiveRoomWindows::goBack(const std::function<void()>& leave)
{
    if (endTyping())
        return;
    application()->hidePopoverView();
    _leave.ask(Text::CONFIRM_EXIT, Text::LABEL_YES, Text::LABEL_NO, leave);
}

}  // namespace aulivo
