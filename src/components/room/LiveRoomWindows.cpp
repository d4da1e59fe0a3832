/*
 * Creates the guides for polls, questionnaires and speaking together with the stop button, and
 * hands the application a rule that decides which popup may cover which. After that the guides
 * work by themselves; this object keeps them alive and takes them down. The rule and the focus
 * listener sit on the shared application, so destroy has to undo both. Leaving the room goes
 * through a question whose callback comes from the caller.
 */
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

/// From the way to the floor the user opens the settings.
bool mayCover(const QZScreen& coming, const QZScreen& present)
{
    // Checked first, so that even a window on the way to the floor waits below an open question. A
    // sheet that asks nothing may be covered by anything.
    if (const auto* sheet = dynamic_cast<const QZActionSheet*>(&present))
        return !sheet->isQuestion();
    // With the countdown on top, a poll gets false and waits, while the camera settings or another
    // AudienceRemarkContent get true.
    return !is<AudienceRemarkContent>(present) || is<AudienceRemarkContent>(coming) ||
           is<CamMicSettingsContent>(coming);
}

}  // namespace

void LiveRoomWindows::initialize()
{
    application()->mayCoverPopup = mayCover;
    application()->addEventListener(QZApplicationEvent::DID_POPUP,
                                    {this, [] { application()->stage()->setFocus(nullptr); }});
    _stopButton = make<AudienceRemarkStopButton>();
    application()->stage()->addChild(_stopButton);  // also while the keyboard pushes all layers up
    _polls = make<PollGuide>();
    _questionnaires = make<QuestionnaireGuide>();
    _speaking = make<AudienceRemarkGuide>();
}

void LiveRoomWindows::destroy()
{
    // The pointer doubles as the mark that the windows exist: a second call, or one before
    // initialize, ends here. It is emptied before the guide is destroyed, so a call coming back
    // from there ends here too.
    if (!_speaking)
        return;
    stopListening();
    std::exchange(_speaking, nullptr)->destroy();
    _questionnaires->destroy();
    _polls->destroy();
    _stopButton->destroy();
    application()->stage()->removeChild(_stopButton.get());
    WebBrowserFactory::forceHide();
    application()->hidePopoverView();
    application()->presentModalView(nullptr, false);
    // The application outlives the room, and without this the rule would still apply to the popups
    // of later screens.
    application()->mayCoverPopup = {};
}

void LiveRoomWindows::goBack(const std::function<void()>& leave)
{
    application()->hidePopoverView();
    _leave.ask("CONFIRM_EXIT"_text, "LABEL_YES"_text, "LABEL_NO"_text, leave);
}

}  // namespace aulivo
