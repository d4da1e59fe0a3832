/*
 * Gives a speaker buttons to turn the board's pages and to switch its sync mode. A press goes
 * through turnTo() to _operations as a request, while the neighbours of the current page come from
 * _pages and the current page from the shared status manager. The buttons are not changed by the
 * press itself: events of the status manager and of _pages bring them up to date. The whole
 * component is hidden until the user becomes a speaker.
 */
#include "components/whiteboard/LiveSpeakerOperationComponent.h"

#include "app/parts.h"
#include "core/DeviceTypeUtils.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardStatusManagerEvent.h"
#include "whiteboard/input/PresentationWhiteboardComponentModel.h"
#include "whiteboard/pages/LiveWhiteboardThumbnailComponentModel.h"

namespace aulivo {

using Self = LiveSpeakerOperationComponent;
using Status = WhiteboardStatusManager;

void LiveSpeakerOperationComponent::initialize()
{
    QZContainer::initialize();
    setVisible(false);
    setBackground(0xFFFFFF, 0);
    _operations = make<PresentationWhiteboardComponentModel>();
    _pages = make<LiveWhiteboardThumbnailComponentModel>(false);
    _statusManager = Status::getInstance();
    addButtons();
    followBoard();
    const auto users = UserList::getInstance();
    users->addEventListener(UserListEvent::DID_REMOVE_SPEAKER, {this, &Self::onRemoveSpeaker});
    users->follow({UserListEvent::DID_ADD_SPEAKER}, this, &Self::onAddSpeaker);
}

void LiveSpeakerOperationComponent::addButtons()
{
    _sync =
        parts::addButton(*this, SkinConst::WbSyncButtonSkin(), {this, [this] { _statusManager->changeSyncStatus(); }});
    // The target is looked up at the press, not when the button is made, so it belongs to the page
    // that is current then.
    _previous = parts::addButton(*this, SkinConst::WbBackButtonSkin(), {this, [this] { turnTo(previousPage()); }});
    _next = parts::addButton(*this, SkinConst::WbNextButtonSkin(), {this, [this] { turnTo(nextPage()); }});
}

void LiveSpeakerOperationComponent::followBoard()
{
    using Changed = WhiteboardStatusManagerEvent;
    _statusManager->follow({Changed::DID_CHANGE_SYNC_MODE}, this, &Self::updateSyncButton);
    // Both matter: another page has other neighbours, and another length can give the last page a
    // next one or take it away.
    _statusManager->follow({Changed::DID_CHANGE_PAGE_INDEX, Changed::DID_CHANGE_TOTAL_PAGE_LENGTH}, this,
                           &Self::updatePageButtons);
    _pages->addEventListener(WhiteboardThumbnailComponentModelEvent::RENEW_BOOK_DATA, {this, &Self::updatePageButtons});
}

void LiveSpeakerOperationComponent::destroy()
{
    // Only the two models made in initialize() are ended here. The status manager is a shared
    // instance and has to live on.
    _operations->destroy();
    stopListening();
    _pages->destroy();
    removeAllChildren();
    QZContainer::destroy();
}

void LiveSpeakerOperationComponent::onAddSpeaker()
{
    // The event comes for other users as well; the buttons concern only this one.
    if (!MyUserData::getInstance()->isSpeaker())
        return;
    // Before the component shows, so that it doesn't appear with buttons enabled for an earlier
    // page.
    updatePageButtons();
    setVisible(true);
}

void LiveSpeakerOperationComponent::onRemoveSpeaker()
{
    // The sync button goes out of sight with the next line, so a board left out of sync could no
    // longer be switched back with it.
    _statusManager->setSyncMode(Status::WB_MODE_SYNC);
    setVisible(false);
}

// The buttons

int LiveSpeakerOperationComponent::previousPage() const
{
    return _pages->getPageIndexesByPageIndex(_statusManager->currentPageIndex()).previous;
}

int LiveSpeakerOperationComponent::nextPage() const
{
    return _pages->getPageIndexesByPageIndex(_statusManager->currentPageIndex()).next;
}

void LiveSpeakerOperationComponent::turnTo(int page) const
{
    // Page 0 is a real page, and -1 stands for none, so a press without a neighbour sends no
    // request.
    if (page >= 0)
        _operations->requestChangePage(page);
}

void LiveSpeakerOperationComponent::updateSyncButton()
{
    _sync->setSkin(
        make<SkinBase>(_statusManager->isSync() ? SkinConst::WbSyncButtonSkin() : SkinConst::WbUnsyncButtonSkin()));
}

void LiveSpeakerOperationComponent::updatePageButtons()
{
    // The same test as in turnTo(), so a button is enabled exactly when its press would lead to a
    // request.
    _previous->setEnabled(previousPage() >= 0);
    _next->setEnabled(nextPage() >= 0);
}

void LiveSpeakerOperationComponent::layout()
{
    using QZMobileUtil::optimizeSize;
    QZContainer::layout();
    // _next is the last button made, so its presence means that the others exist too.
    if (!_next)
        return;
    const double side = optimizeSize(30);
    const double edge = optimizeSize(17);
    const double bottom = height() - _next->height() - edge;
    const bool isPhone = DeviceTypeUtils::isSmartPhone();
    // On a phone the page buttons take the lower left corner, so this one moves to the top.
    // Elsewhere they stand at the right and it can stay at the bottom.
    _sync->setPosition(side, isPhone ? edge : bottom);
    if (isPhone) {
        _previous->setPosition(side, bottom);
        _next->setPosition(side + _previous->width() + optimizeSize(9), bottom);
    } else {
        // Laid from the right edge inwards, so _next has to be placed before _previous. With a
        // width of 1000, an optimizeSize() that changes nothing and buttons 40 wide, _next is at
        // 930 and _previous at 885.
        _next->setPosition(width() - side - _next->width(), bottom);
        _previous->setPosition(_next->x() - optimizeSize(5) - _previous->width(), bottom);
    }
}

}  // namespace aulivo
