/*
 * Keeps at most one questionnaire window open and ties it to the start and stop events of the
 * model. Every way of closing ends in the window's own closing event, so didClose() is the one
 * place that lets go of the window and puts the video setting back.
 */
#include "components/questionnaires/QuestionnaireGuide.h"

#include "app/Text.h"
#include "business/questionnaires/FormEnqueteModelEvent.h"
#include "business/questionnaires/LiveOnAirFormEnqueteModel.h"
#include "components/polls/LiveQuickEnquetePopoverViewContent.h"
#include "components/questionnaires/FormEnquetePanelComponentEvent.h"
#include "components/questionnaires/LiveFormEnqueteScreen.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "core/DeviceTypeUtils.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZNotify.h"

namespace aulivo {

void QuestionnaireGuide::initialize()
{
    using Told = FormEnqueteModelEvent;
    _model = LiveOnAirFormEnqueteModel::getInstance();
    _model->addEventListener(Told::DID_UPDATE_START_FORM_ENQUETE, {this, &QuestionnaireGuide::didStart});
    _model->addEventListener(Told::DID_UPDATE_STOP_FORM_ENQUETE, {this, &QuestionnaireGuide::didStop});
    // A questionnaire may have been started before this object began to listen, so its window is
    // opened here.
    if (const auto running = LiveOnAirFormEnqueteModel::getInitializeEnqueteStatus())
        open(running);
}

void QuestionnaireGuide::destroy()
{
    // Closed first, while the window's event can still reach didClose() and restore the video.
    close();
    stopListening();
    _model->destroy();
}

void QuestionnaireGuide::didStart(FormEnqueteModelEvent& event)
{
    LiveQuickEnquetePopoverViewContent::close();
    if (const auto form = event.value().toObject<FormEnqueteData>())
        open(form);
}

void QuestionnaireGuide::didStop()
{
    if (!_window)
        return;
    // The answers have to leave before close(), because destroying the window destroys its model
    // too.
    _window->sendForceAnswer();
    QZNotify::notify("FORM_ENQUETE_DID_SHUTDOWN"_text);
    close();
}

void QuestionnaireGuide::open(const std::shared_ptr<FormEnqueteData>& form)
{
    // Closing the old window first also restores the video setting, so the value remembered below
    // is the user's and not the false set for that window.
    close();
    _window = make<LiveFormEnqueteScreen>(form, LiveOnAirFormEnqueteModel::currentId());
    _window->addEventListener(FormEnquetePanelComponentEvent::WILL_CLOSE_FORM_ENQUETE_WINDOW,
                              {this, &QuestionnaireGuide::didClose});
    QZMobileApplication::getInstance()->showPopupView(_window);
    if (DeviceTypeUtils::isSmartPhone()) {  // the window covers all video
        const auto switches = MobileVideoPlayModeManager::getInstance();
        _receivedVideo = switches->appReceiveVideo();
        switches->setAppReceiveVideo(false);
    }
}

void QuestionnaireGuide::close()
{
    // The local copy holds the window during destroy(), as didClose() empties the member in the
    // middle of that call.
    if (const auto window = _window)
        window->destroy();
}

void QuestionnaireGuide::didClose()
{
    // The member is emptied and the listener removed together, so a later event of this window
    // can't come here and find no window.
    std::exchange(_window, nullptr)->removeEventListenersOf(this);
    if (DeviceTypeUtils::isSmartPhone())
        MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(_receivedVideo);
}

}  // namespace aulivo
