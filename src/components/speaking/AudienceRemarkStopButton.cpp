#include "components/speaking/AudienceRemarkStopButton.h"

#include "business/users/LiveAudienceControlModel.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "runtime/input/PointerEvent.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

void AudienceRemarkStopButton::initialize()
{
    PushButton::initialize();
    setSkin(make<SkinBase>(SkinConst::EndParticipationButtonSkin()));
    setVisible(false);
    addEventListener(PointerEvent::click, {this, &AudienceRemarkStopButton::ask});
    MyUserData::getInstance();  // hears of speakers ahead of this button
    const auto users = UserList::getInstance();
    users->addEventListener(UserListEvent::DID_ADD_SPEAKER, {this, &AudienceRemarkStopButton::onAddSpeaker});
    users->addEventListener(UserListEvent::DID_REMOVE_SPEAKER, {this, &AudienceRemarkStopButton::onRemoveSpeaker});
}

void AudienceRemarkStopButton::destroy()
{
    UserList::getInstance()->removeEventListenersOf(this);
    _stopConfirm.withdraw();
    PushButton::destroy();
}

void AudienceRemarkStopButton::onAddSpeaker()
{
    setVisible(MyUserData::getInstance()->isSpeaker());
}

void AudienceRemarkStopButton::onRemoveSpeaker()
{
    _stopConfirm.withdraw();
    setVisible(false);
}

void AudienceRemarkStopButton::ask()
{
    _stopConfirm.ask(Text::CONFIRM_STOP_AUDIENCE_REMARK, Text::LABEL_STOP_AUDIENCE_REMARK, Text::LABEL_CANCEL,
                     [] { LiveAudienceControlModel::getInstance()->orderEndAudienceRemark(); });
}

}  // namespace aulivo
