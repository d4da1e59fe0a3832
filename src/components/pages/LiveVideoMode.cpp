/*
 * Shows the presenter's and the speaker's seats side by side on one page. Each arrival or
 * departure of a speaker runs layout again, and activate does the same before it announces the
 * video layout.
 */
#include "components/pages/LiveVideoMode.h"

#include "components/layout/LayoutPlayModeManager.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSpeakerSeatComponent.h"
#include "foundation/users/UserList.h"
#include "ui/parts.h"

namespace aulivo {

void LiveVideoMode::initialize()
{
    ModeChangeableBaseMode::initialize();
    _subVideo = make<LiveSpeakerSeatComponent>();
    _mainVideo = make<LivePresenterSeatComponent>();
    for (const std::shared_ptr<QZContainer>& seat :
         {std::static_pointer_cast<QZContainer>(_subVideo), std::static_pointer_cast<QZContainer>(_mainVideo)}) {
        seat->setFilters({parts::shadow()});
        addChild(seat);
    }
    UserList::getInstance()->addEventListener({UserListEvent::DID_ADD_SPEAKER, UserListEvent::DID_REMOVE_SPEAKER},
                                              {this, [this] { layout(); }});
}

void LiveVideoMode::activate()
{
    layout();
    LayoutPlayModeManager::getInstance()->setCurrentLayout(LayoutPlayModeManager::MAX_VIDEO_LAYOUT);
}

void LiveVideoMode::layout()
{
    ModeChangeableBaseMode::layout();
    // The base class may ask for a layout before the seats exist. The speaker's seat is made
    // first, so once the presenter's is there, both are.
    if (!_mainVideo)
        return;
    const bool hasSpeaker = UserList::getInstance()->isPresentSpeaker();
    // At a width of 800, a speaker gives each seat 400; without one the presenter has all 800 and
    // the other seat shrinks to nothing.
    const double mainWidth = hasSpeaker ? width() / 2 : width();
    _mainVideo->setSize(mainWidth, height());
    _subVideo->setPosition(mainWidth, 0);
    _subVideo->setSize(width() - mainWidth, hasSpeaker ? height() : 0);
    if (_subVideo->isVisible() != hasSpeaker)
        _subVideo->setVisible(hasSpeaker);
}

void LiveVideoMode::destroy()
{
    // The listeners go first, so that no speaker's news lays out seats that are being destroyed.
    UserList::getInstance()->removeEventListenersOf(this);
    _mainVideo->destroy();
    _subVideo->destroy();
    ModeChangeableBaseMode::destroy();
}

}  // namespace aulivo
