#include "components/speaking/AudienceRemarkStopButton.h"

#include "business/users/LiveAudienceControlModel.h"
#include "foundation/users/MyUserData.h"
#include "runtime/input/PointerEvent.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

void AudienceRemarkStopButton::initialize()
{
    PushButton::initialize();
    setSkin(make<SkinBase>(SkinConst::EndParticipationButtonSkin()));
    addEventListener(PointerEvent::click, {this, &AudienceRemarkStopButton::ask});
    MyUserData::getInstance()->follow({UserDataPropertyChangeEvent::DID_CHANGE_ROLE}, this,
                                      &AudienceRemarkStopButton::followRole);
}

void AudienceRemarkStopButton::destroy()
{
    MyUserData::getInstance()->removeEventListenersOf(this);
    _stopConfirm.withdraw();
    PushButton::destroy();
}

void AudienceRemarkStopButton::followRole()
{
    const bool isSpeaker = MyUserData::getInstance()->isSpeaker();
    setVisible(isSpeaker);
    if (!isSpeaker)
        _stopConfirm.withdraw();
}

void AudienceRemarkStopButton::ask()
{
    _stopConfirm.ask(Text::CONFIRM_STOP_AUDIENCE_REMARK, Text::LABEL_STOP_AUDIENCE_REMARK, Text::LABEL_CANCEL,
                     [] { LiveAudienceControlModel::getInstance()->orderEndAudienceRemark(); });
}

}  // namespace aulivo
