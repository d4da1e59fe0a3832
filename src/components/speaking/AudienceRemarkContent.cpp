#include "components/speaking/AudienceRemarkContent.h"

#include "app/parts.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/video/LiveMovieControlModel.h"
#include "components/speaking/AudienceRemarkCountdownContent.h"
#include "components/speaking/AudienceRemarkStartContent.h"
#include "core/DeviceTypeUtils.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

AudienceRemarkContent::AudienceRemarkContent(Text description, bool hasCancelButton)
    : AulivoContent({.size = DeviceTypeUtils::isSmartPhone() ? 1 : 0.62, .rightButtonVisible = hasCancelButton}),
      _description(description)
{
}

void AudienceRemarkContent::createChildrens()
{
    AulivoContent::createChildrens();
    setTitle(Text::TITLE_AUDIENCE_REMARK);
    descLabel = parts::addLabel(*this, QZMobileUtil::boldText(18, 0x000000, TextFormat::Align::Center), _description);

    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_PUBLISHING,
                                                         {this, &AudienceRemarkContent::onPublishing});
    LiveDesktopSharingStatusDataManager::getInstance()->addEventListener(
        DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
        {this, &AudienceRemarkContent::onSharing});
    LiveMovieControlModel::getInstance()->addEventListener(LiveMovieStatusEvent::DID_START_MOVIE,
                                                           {this, [] { disagree(); }});
    MyUserData::getInstance()->addEventListener(UserDataPropertyChangeEvent::DID_CHANGE_ROLE,
                                                {this, &AudienceRemarkContent::onRole});
}

void AudienceRemarkContent::destroy()
{
    LiveRoomDataManager::getInstance()->removeEventListenersOf(this);
    LiveDesktopSharingStatusDataManager::getInstance()->removeEventListenersOf(this);
    LiveMovieControlModel::getInstance()->removeEventListenersOf(this);
    MyUserData::getInstance()->removeEventListenersOf(this);
    AulivoContent::destroy();
}

void AudienceRemarkContent::onPublishing(PropertyChangeEvent& event)
{
    if (!event.newValue().truth())
        disagree();
}

void AudienceRemarkContent::onSharing()
{
    if (LiveDesktopSharingStatusDataManager::getInstance()->activation())
        disagree();
}

void AudienceRemarkContent::onRole()
{
    if (!MyUserData::getInstance()->isSpeaker())
        return;
    AudienceRemarkCountdownContent::close();
    AudienceRemarkStartContent::close();
}

void AudienceRemarkContent::disagree()
{
    AudienceRemarkCountdownContent::close();
    AudienceRemarkStartContent::close();
    LiveAudienceRemarkRequestModel::getInstance()->disagreeRemarkAsSpeaker();
}

void AudienceRemarkContent::placeInMiddle(const std::vector<Component*>& rows, double gap)
{
    const QPointF top = contentOriginalPosition();
    const double bottom = bodyBackground->y() + bodyBackground->height();
    descLabel->wrapWithin(bodyBackground->width() - optimizeSize(40));
    double height = gap * static_cast<double>(rows.size() - 1);
    for (const Component* row : rows)
        height += row->height();
    double y = top.y() + (bottom - top.y() - height) / 2;
    for (Component* row : rows) {
        row->setPosition(bodyBackground->x() + (bodyBackground->width() - row->width()) / 2, y);
        y += row->height() + gap;
    }
}

}  // namespace aulivo
