/*
 * Shows a countdown picture while a timer of the same length runs, then tells the model to start
 * the user's remark and closes. The static show is the way in: it closes the question, opens or
 * reuses the single popup and starts it. Each start replaces the picture and restarts the timer
 * together, so the two stay in step.
 */
#include "components/speaking/AudienceRemarkCountdownContent.h"

#include "app/parts.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "components/speaking/AudienceRemarkStartContent.h"
#include "components/speaking/IVideoModeScreen.h"
#include "runtime/time/Schedule.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void AudienceRemarkCountdownContent::show()
{
    AudienceRemarkStartContent::close();
    OnlyPopup::show();
    shown()->start();
}

void AudienceRemarkCountdownContent::createChildrens()
{
    AudienceRemarkContent::createChildrens();
    _countDownTimer->addEventListener(Timer::timer, {this, &AudienceRemarkCountdownContent::finish});
}

void AudienceRemarkCountdownContent::destroy()
{
    // A window closed early, for instance because the host canceled, must not start the remark
    // afterwards.
    _countDownTimer->stop();
    AudienceRemarkContent::destroy();
}

void AudienceRemarkCountdownContent::start()
{
    if (_countdownIcon)
        removeChild(_countdownIcon.get());
    _countdownIcon = parts::addPicture(*this, SkinConst::CountdownSkin());  // a new one runs from its first picture
    // The new picture has no position until the rows are placed again.
    layout();
    _countDownTimer->restart();
    Schedule::instance().onNextFrame(Callback<void()>(this, &AudienceRemarkCountdownContent::showVideo));
}

/// Who speaks sees the people.
void AudienceRemarkCountdownContent::showVideo()
{
    const auto screen = QZMobileApplication::getInstance()->currentScreen();
    // A screen that does not implement IVideoModeScreen, or no screen at all, gives null and is
    // left alone.
    if (const auto room = std::dynamic_pointer_cast<IVideoModeScreen>(screen))
        room->changeVideoMode();
}

void AudienceRemarkCountdownContent::finish()
{
    LiveAudienceRemarkRequestModel::getInstance()->startRemarkAsSpeaker();
    close();
}

void AudienceRemarkCountdownContent::layout()
{
    AudienceRemarkContent::layout();
    // The window can be laid out before start has made the picture.
    if (_countdownIcon)
        placeInMiddle({descLabel.get(), _countdownIcon.get()}, QZMobileUtil::optimizeSize(19));
}

}  // namespace aulivo
