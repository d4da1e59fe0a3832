#include "components/speaking/AudienceRemarkGuide.h"

#include "app/Text.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/speaking/LiveAudienceRemarkRequestModelEvent.h"
#include "components/speaking/AudienceRemarkCountdownContent.h"
#include "components/speaking/AudienceRemarkStartContent.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "ui/QZNotify.h"

namespace aulivo {

using Told = LiveAudienceRemarkRequestModelEvent;

void AudienceRemarkGuide::initialize()
{
    _model = LiveAudienceRemarkRequestModel::getInstance();
    _model->addEventListener(Told::DID_ASSIGN_TO_BE_SPEAKER, {this, &AudienceRemarkGuide::onAssigned});
    _model->addEventListener(Told::DID_CANCELED_TO_BE_SPEAKER, {this, &AudienceRemarkGuide::onCanceled});
}

void AudienceRemarkGuide::destroy()
{
    _model->removeEventListenersOf(this);
    AudienceRemarkCountdownContent::close();
    AudienceRemarkStartContent::close();
    CamMicSettingsContent::close();
}

void AudienceRemarkGuide::onAssigned(Told& event)
{
    if (event.value().truth())
        AudienceRemarkCountdownContent::show();
    else
        AudienceRemarkStartContent::show();
}

void AudienceRemarkGuide::onCanceled()
{
    AudienceRemarkCountdownContent::close();
    AudienceRemarkStartContent::close();
    QZNotify::notify(Text::NOTICE_CANCELED_AUDIENCE_REMARK);
}

}  // namespace aulivo
