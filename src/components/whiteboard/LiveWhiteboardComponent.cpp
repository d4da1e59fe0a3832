/*
 * Stacks the live board, the speaker's buttons, the movie and a notice, each given the whole area.
 * The order of addChild() in initialize() is the order of the layers, so the notice covers the
 * rest. Its visibility follows the publishing state of the shared room data through showOnAir(),
 * while layout() sizes it whether it is visible or not.
 */
#include "components/whiteboard/LiveWhiteboardComponent.h"

#include "app/parts.h"
#include "components/video/LiveMovieSeatComponent.h"
#include "components/whiteboard/BoardFrame.h"
#include "components/whiteboard/LiveSpeakerOperationComponent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveRoomDataManager.h"
#include "ui/QZMobileUtil.h"
#include "whiteboard/LiveWhiteboardComponentModel.h"

namespace aulivo {

void LiveWhiteboardComponent::initialize()
{
    QZContainer::initialize();
    _model = make<LiveWhiteboardComponentModel>(true);
    _board = make<BoardFrame>(_model);
    addChild(_board);
    // Asked just once, here. Without the option _speakerOperation stays null, so later uses have
    // to check it.
    if (LiveDefine::getInstance()->optionAudienceRemarking()) {
        _speakerOperation = make<LiveSpeakerOperationComponent>();
        _speakerOperation->containment = Containment::Uncontained;
        addChild(_speakerOperation);
    }
    _movie = make<LiveMovieSeatComponent>();
    addChild(_movie);
    addNotice();
    // Comes after addNotice(), as showOnAir() uses the notice without a check.
    LiveRoomDataManager::getInstance()->follow({LiveRoomDataPropertyChangeEvent::DID_CHANGE_PUBLISHING}, this,
                                               &LiveWhiteboardComponent::showOnAir);
}

void LiveWhiteboardComponent::addNotice()
{
    constexpr double share = 100;  // of the room above and below the text
    _notice = make<QZContainer>();
    _notice->containment = Containment::Uncontained;
    _notice->setBackground(0x000000, 0.35);
    // One of two spacers with equal shares, above and below the text, which keep it in the middle
    // of the height.
    _notice->addChild(make<QZContainerBase>(share));
    _noticeText = parts::addLabel(*_notice, QZMobileUtil::boldText(18, 0xFFFFFF, TextFormat::Align::Center),
                                  Text::REMOTE_USER_VIDEO_UNPUBLISH, Containment::Contained);
    _noticeText->setFilters({parts::shadow()});
    _notice->addChild(make<QZContainerBase>(share));
    addChild(_notice);
}

void LiveWhiteboardComponent::showOnAir()
{
    _notice->setVisible(!LiveRoomDataManager::getInstance()->publishing());
}

void LiveWhiteboardComponent::layout()
{
    QZContainer::layout();
    // Board and movie are made before the notice, so this check covers them too.
    if (!_notice)
        return;
    _board->fitInto(width(), height());
    if (_speakerOperation)
        _speakerOperation->setSize(width(), height());
    _movie->setSize(width(), height());
    constexpr double roomsButtons = 80;  // they lie over the right edge
    // The buttons lie on one side only, but the room is taken from both so that the text stays
    // centred. At a width of 800 and an unchanged optimizeSize(), 640 remain for a line.
    _noticeText->wrapWithin(width() - 2 * QZMobileUtil::optimizeSize(roomsButtons));
    _notice->setSize(width(), height());
}

void LiveWhiteboardComponent::destroy()
{
    // The room data is a shared instance that doesn't end with this component, so the listener has
    // to be taken off it before the notice goes.
    LiveRoomDataManager::getInstance()->removeEventListenersOf(this);
    _model->destroy();
    _movie->destroy();
    if (_speakerOperation)
        _speakerOperation->destroy();
    removeAllChildren();
    QZContainer::destroy();
}

}  // namespace aulivo
