/*
 * Shows the button that ends the user's turn and keeps a strip of the stage free for it. A change
 * of role goes through followRole() to show(), which sets the visibility and then has place() work
 * out position and strip; a resize of the stage calls place() alone. A tap only asks, and the
 * order to end goes out from the confirmation's callback.
 */
#include "components/speaking/AudienceRemarkStopButton.h"

#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "foundation/users/MyUserData.h"
#include "runtime/input/PointerEvent.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "ui/QZApplicationEvent.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void AudienceRemarkStopButton::initialize()
{
    PushButton::initialize();
    setSkin(make<SkinBase>(SkinConst::EndParticipationButtonSkin()));
    addEventListener(PointerEvent::click, {this, &AudienceRemarkStopButton::ask});
    MyUserData::getInstance()->follow({UserDataPropertyChangeEvent::DID_CHANGE_ROLE}, this,
                                      &AudienceRemarkStopButton::followRole);
    QZMobileApplication::getInstance()->addEventListener(QZApplicationEvent::STAGE_RESIZE,
                                                         {this, &AudienceRemarkStopButton::place});
}

void AudienceRemarkStopButton::destroy()
{
    // Listening ends first, so that no change of role or size can claim the strip again after
    // show(false) has given it back.
    stopListening();
    show(false);
    PushButton::destroy();
}

void AudienceRemarkStopButton::followRole()
{
    show(MyUserData::getInstance()->isSpeaker());
}

void AudienceRemarkStopButton::show(bool isSpeaking)
{
    if (!isSpeaking)
        _stopConfirm.withdraw();
    // Has to come before place(), which reads isVisible() to decide on the strip.
    setVisible(isSpeaking);
    place();
    if (isSpeaking)
        Stage::windowOpened(share(this));
}

void AudienceRemarkStopButton::place()
{
    const auto application = QZMobileApplication::getInstance();
    const double gap = optimizeSize(8);
    setPosition((application->stageSize().width() - width()) / 2, application->topMargin() + gap);
    // With a gap of 8 and a button 40 high, 8 + 40 + 8 = 56 stays free; while hidden, 0.
    application->setFreeStrip(isVisible() ? gap + height() + gap : 0);
}

void AudienceRemarkStopButton::ask()
{
    _stopConfirm.ask("CONFIRM_STOP_AUDIENCE_REMARK"_text, "LABEL_STOP_AUDIENCE_REMARK"_text, "LABEL_CANCEL"_text,
                     [] { LiveAudienceRemarkRequestModel::getInstance()->orderEndAudienceRemark(); });
}

}  // namespace aulivo
