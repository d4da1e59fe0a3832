/*
 * Has a remote service judge the entered password, with the busy overlay up while the answer is
 * awaited. Each check() starts a new call, and whatever ends it goes through endCall(), which
 * clears both the overlay and the call. A wrong password is refused in the dialog, while an error
 * or a timeout raises an alert.
 */
#include "screens/contents/ContentsEnterPasswordContent.h"

#include "app/MainModelLocator.h"
#include "app/Text.h"
#include "app/processing.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/AMFIsAuthAction.h"
#include "ui/QZAlert.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

constexpr auto cause = ProcessingCauseType::AUTH_CONTENTS_PW;

void ContentsEnterPasswordContent::check(const QString& entry)
{
    // A call still under way is given up first, so _call holds just the one for the latest entry.
    endCall();
    processing::show(cause, this);
    _call = make<AMFIsAuthAction>();
    _call->addEventListener(AMFGetResultEvent::SUCCESS, {this, &ContentsEnterPasswordContent::answered});
    _call->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                            {this, &ContentsEnterPasswordContent::notAnswered});
    _call->doAMF(MainModelLocator::getInstance()->amfURL, _contentsId, entry);
}

void ContentsEnterPasswordContent::answered(const AMFGetResultEvent& event)
{
    endCall();
    if (event.data() == Value(true))  // nothing else is a yes
        dispatchEvent(COMPLETE);
    else
        refuse();
}

void ContentsEnterPasswordContent::notAnswered()
{
    endCall();
    _alert = QZAlert::show({}, "ERROR_OF_LOGIN_RESULT_INVALID_VALUE"_text);
}

void ContentsEnterPasswordContent::endCall()
{
    processing::hide(cause, this);
    // _call is emptied before forceStop(), so an endCall() that came in meanwhile would find
    // nothing to stop.
    if (const auto call = std::exchange(_call, nullptr))
        call->forceStop();
}

void ContentsEnterPasswordContent::destroy()
{
    endCall();
    QZMobileApplication::getInstance()->hidePopupView(std::exchange(_alert, nullptr));
    EnterPasswordContent::destroy();
}

}  // namespace aulivo
