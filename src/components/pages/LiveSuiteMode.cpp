#include "components/pages/LiveSuiteMode.h"

#include "components/areas/LiveSwitchableComponent.h"
#include "components/layout/LayoutPlayModeManager.h"
#include "components/layout/LayoutPlayModeManagerEvent.h"
#include "components/room/LiveBannerComponent.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSharingSeatComponent.h"
#include "components/video/LiveSpeakerSeatComponent.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "data/LiveLayoutRequestType.h"
#include "foundation/users/UserList.h"
#include "runtime/tween/Tween.h"
#include "skins/SkinConst.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

/// Where each view is, in the present layout.
struct LiveSuiteMode::Places {
    QRectF mainVideo;
    QRectF subVideo;
    QRectF banner;
    QRectF switchableArea;
    QRectF whiteboard;
    QRectF sharingVideo;
};

namespace {

QRectF inMiddle(QSizeF shape, QSizeF room)
{
    const QSizeF size = shape.scaled(room, Qt::KeepAspectRatio);
    return {{(room.width() - size.width()) / 2, (room.height() - size.height()) / 2}, size};
}

void put(Component& view, const QRectF& place)
{
    Tween::stop(&view);
    view.setPosition(place.x(), place.y());
    view.setSize(place.width(), place.height());
}

void move(const std::shared_ptr<Component>& view, const QRectF& place)
{
    Tween{.x = place.x(), .y = place.y(), .width = place.width(), .height = place.height()}.run(view);
}

}  // namespace

double LiveSuiteMode::videoWidth()
{
    return QZMobileUtil::optimizeSize(352);
}

double LiveSuiteMode::videoHeight()
{
    return QZMobileUtil::optimizeSize(198);
}

double LiveSuiteMode::bannerHeight()
{
    return QZMobileUtil::optimizeSize(102.7);
}

void LiveSuiteMode::initialize()
{
    LiveRoomPages::initialize();
    addViews();
    followLayout();
    const auto rearrange = [this] { arrange(false); };
    UserList::getInstance()->addEventListener({UserListEvent::DID_ADD_SPEAKER, UserListEvent::DID_REMOVE_SPEAKER},
                                              {this, [this] { arrange(true); }});
    _sharingVideo->addEventListener(
        {VideoComponentModelEvent::DID_PLAY_STREAM, VideoComponentModelEvent::WILL_STOP_STREAM}, {this, rearrange});
    _banner->addEventListener(BannerComponent::BANNERS_LOAD_COMPLETE, {this, rearrange});
    updateVisibilities();
}

void LiveSuiteMode::addViews()
{
    _background = SkinConst::defaultBackgroundSkin();
    addChild(_background);
    const auto add = [this]<class View>(std::shared_ptr<View>& slot) {
        slot = make<View>();
        slot->containment = Containment::Uncontained;
        addChild(slot);
    };
    add(_whiteboard);
    add(_switchableArea);
    add(_banner);
    add(_mainVideo);
    add(_subVideo);
    add(_sharingVideo);
    _sharingVideo->setFilters({parts::shadow()});
}

void LiveSuiteMode::destroy()
{
    stopFollowing();  // while the models are still there
    UserList::getInstance()->removeEventListenersOf(this);
    const std::initializer_list<std::shared_ptr<QZContainer>> views = {_mainVideo, _subVideo,       _sharingVideo,
                                                                       _banner,    _switchableArea, _whiteboard};
    for (const auto& view : views) {
        Tween::stop(view.get());
        view->removeEventListenersOf(this);
        view->destroy();
    }
    LiveRoomPages::destroy();
}

// The layout

void LiveSuiteMode::requestLayout(std::uint32_t request)
{
    using Request = LiveLayoutRequestType;
    const auto layouts = Layouts::getInstance();
    switch (request) {
    case Request::AUDIENCE_VIDEO_MAX: return layouts->setCurrentLayout(Layouts::MAX_VIDEO_LAYOUT);
    case Request::AUDIENCE_WHITEBOARD_MAX: return layouts->setCurrentLayout(Layouts::MAX_WB_AND_SHARING_LAYOUT);
    default: return layouts->setCurrentLayout(Layouts::DEFAULT_LAYOUT);
    }
}

void LiveSuiteMode::followLayout()
{
    using Changed = LayoutPlayModeManagerEvent;
    const auto layouts = Layouts::getInstance();
    layouts->addEventListener({Changed::DID_UPDATE_LAYOUT_DEFAULT, Changed::DID_UPDATE_LAYOUT_MAX_VIDEO,
                               Changed::DID_UPDATE_LAYOUT_MAX_WB_AND_SHARING},
                              {this, [this] {
                                   arrange(false);
                                   rememberLayout();
                               }});
    layouts->addEventListener(Changed::DONT_UPDATE_LAYOUT, {this, &LiveSuiteMode::rememberLayout});
}

void LiveSuiteMode::removeLayoutManagerEvent()
{
    Layouts::getInstance()->removeEventListenersOf(this);
}

/// The layout that somebody chooses during a movie stays afterwards.
void LiveSuiteMode::rememberLayout()
{
    if (_didChangeLayoutForMovie)
        _beforeMovieLayout = Layouts::getInstance()->currentLayout();
}

void LiveSuiteMode::movieStart()
{
    const auto layouts = Layouts::getInstance();
    _didChangeLayoutForMovie = false;
    updateVisibilities();
    if (layouts->currentLayout() != Layouts::MAX_VIDEO_LAYOUT)
        return;
    _beforeMovieLayout = Layouts::MAX_VIDEO_LAYOUT;
    layouts->setCurrentLayout(Layouts::MAX_WB_AND_SHARING_LAYOUT);
    _didChangeLayoutForMovie = true;
}

void LiveSuiteMode::movieTerminate()
{
    const auto layouts = Layouts::getInstance();
    updateVisibilities();
    const bool isStillThere = layouts->currentLayout() == Layouts::MAX_WB_AND_SHARING_LAYOUT;
    if (std::exchange(_didChangeLayoutForMovie, false) && isStillThere)
        layouts->setCurrentLayout(_beforeMovieLayout);
}

// The views

void LiveSuiteMode::updateVisibilities()
{
    const int layout = Layouts::getInstance()->currentLayout();
    const bool showsPeople = layout != Layouts::MAX_WB_AND_SHARING_LAYOUT;
    const bool showsSpeaker = showsPeople && UserList::getInstance()->isPresentSpeaker();
    const bool showsBoard = layout != Layouts::MAX_VIDEO_LAYOUT;
    const bool isDefault = layout == Layouts::DEFAULT_LAYOUT;
    const auto show = [](QZContainer& view, bool isShown) {
        if (view.isVisible() != isShown)
            view.setVisible(isShown);
    };
    show(*_mainVideo, showsPeople);
    show(*_subVideo, showsSpeaker);
    show(*_sharingVideo, showsBoard && isDesktopShared());
    show(*_whiteboard, showsBoard && !isDesktopShared());
    show(*_banner, isDefault && !showsSpeaker && _banner->length() > 0);
    show(*_switchableArea, isDefault);
}

void LiveSuiteMode::layout()
{
    LiveRoomPages::layout();
    if (!_sharingVideo)
        return;
    _background->setWidth(width());
    _background->setHeight(height());
    arrange(false);
}

LiveSuiteMode::Places LiveSuiteMode::places() const
{
    const bool hasSpeaker = UserList::getInstance()->isPresentSpeaker();
    const QSizeF room(width(), height());
    const QRectF all({0, 0}, room);
    switch (Layouts::getInstance()->currentLayout()) {
    case Layouts::MAX_VIDEO_LAYOUT: {
        const double mainWidth = hasSpeaker ? width() / 2 : width();
        return {.mainVideo = {0, 0, mainWidth, height()}, .subVideo = {mainWidth, 0, width() - mainWidth, height()}};
    }
    case Layouts::MAX_WB_AND_SHARING_LAYOUT: return {.whiteboard = all, .sharingVideo = inMiddle({4, 3}, room)};
    default: break;
    }
    const double column = videoWidth();
    const double video = videoHeight();
    const double banner = _banner->length() > 0 ? bannerHeight() : 0;
    const double top = video + (hasSpeaker ? video : banner);
    const QRectF board(column, 0, width() - column, height());
    return {.mainVideo = {0, 0, column, video},
            .subVideo = {0, video, column, hasSpeaker ? video : 0},
            .banner = {0, video, column, banner},
            .switchableArea = {0, top, column, std::max(0.0, height() - top)},
            .whiteboard = board,
            .sharingVideo = board};
}

void LiveSuiteMode::arrange(bool animated)
{
    updateVisibilities();
    const bool isDefault = Layouts::getInstance()->currentLayout() == Layouts::DEFAULT_LAYOUT;
    for (UserSeatComponent* seat :
         {static_cast<UserSeatComponent*>(_mainVideo.get()), static_cast<UserSeatComponent*>(_subVideo.get())}) {
        seat->setBackgroundColors({0x000000});
        seat->setBackgroundVisible(isDefault);
    }
    Places now = places();
    if (animated && Layouts::getInstance()->currentLayout() == Layouts::MAX_VIDEO_LAYOUT) {
        // One box of 4:3 in the middle, or two side by side
        const bool hasSpeaker = UserList::getInstance()->isPresentSpeaker();
        now.mainVideo = inMiddle({hasSpeaker ? 8.0 : 4.0, 3.0}, {width(), height()});
        if (hasSpeaker) {
            now.mainVideo.setWidth(now.mainVideo.width() / 2);
            now.subVideo = now.mainVideo.translated(now.mainVideo.width(), 0);
        }
    }
    put(*_banner, now.banner);
    put(*_whiteboard, now.whiteboard);
    put(*_sharingVideo, now.sharingVideo);
    if (animated && stage()) {
        move(_mainVideo, now.mainVideo);
        move(_subVideo, now.subVideo);
        move(_switchableArea, now.switchableArea);
    } else {
        put(*_mainVideo, now.mainVideo);
        put(*_subVideo, now.subVideo);
        put(*_switchableArea, now.switchableArea);
    }
}

}  // namespace aulivo
