/*
 * Arranges the people, the banner, the switchable area, the board and a shared desktop for the
 * layout that LayoutPlayModeManager holds. `show` only sets the layout there; the manager's event
 * then leads to `arrange` and after it to `didTurn`, so a change made by anyone else takes the
 * same path. `arrange` first settles what is visible, then takes the rectangles from `places` and
 * puts or moves the views there. Whether there is a speaker or a desktop is not stored but asked
 * of `_situation` each time, so it must be up to date before `arrange` or `moveSpeaker` is called.
 */
#include "components/pages/SuiteViews.h"

#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/LayoutPlayModeManagerEvent.h"
#include "components/room/BannerComponent.h"
#include "components/video/UserSeatComponent.h"
#include "runtime/tween/Tween.h"
#include "skins/SkinConst.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;
using QZMobileUtil::optimizeSize;

/// Where each view is, in the present layout.
struct SuiteViews::Places {
    // A place that `places` doesn't name stays an empty rectangle at the origin;
    // `updateVisibilities` hides the views concerned in that layout.
    QRectF mainVideo;
    QRectF subVideo;
    QRectF banner;
    QRectF switchableArea;
    QRectF whiteboard;
    QRectF sharingVideo;
};

namespace {

constexpr QSizeF boardShape(4, 3);

// The largest box of that shape which fits, centred: 4:3 in a room of 1000 x 600 gives 800 x 600,
// starting 100 from the left.
QRectF inMiddle(QSizeF shape, const QRectF& room)
{
    QRectF box({}, shape.scaled(room.size(), Qt::KeepAspectRatio));
    box.moveCenter(room.center());
    return box;
}

void put(Component& view, const QRectF& place)
{
    // A move still under way would go on setting position and size, and carry the view away from
    // its new place.
    Tween::stop(&view);
    view.setPosition(place.x(), place.y());
    view.setSize(place.width(), place.height());
}

void move(const std::shared_ptr<Component>& view, const QRectF& place)
{
    Tween{.x = place.x(), .y = place.y(), .width = place.width(), .height = place.height()}.run(view);
}

}  // namespace

void SuiteViews::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    _background = SkinConst::defaultBackgroundSkin();
    addChild(_background);
    for (const auto& view : all()) {
        view->containment = Containment::Uncontained;
        addChild(view);
    }
    for (const auto& seat : {_views.mainVideo, _views.subVideo})
        seat->setBackgroundColors({0x000000});
    _views.sharingVideo->setFilters({parts::shadow()});
    // The banner gets its height only when it has something in it, so the column has to be laid
    // out again once the banners are there.
    _views.banner->addEventListener(BannerComponent::BANNERS_LOAD_COMPLETE, {this, [this] { arrange(); }});
    updateVisibilities();
    followLayout();
}

std::vector<std::shared_ptr<QZContainer>> SuiteViews::all() const
{
    // The order matters: children added later lie above earlier ones, so the shared desktop is on
    // top.
    return {_views.whiteboard, _views.switchableArea, _views.banner,
            _views.mainVideo,  _views.subVideo,       _views.sharingVideo};
}

void SuiteViews::destroy()
{
    stopListening();
    for (const auto& view : all()) {
        // Stopped before the view is destroyed, so that no move goes on with a view that is gone.
        Tween::stop(view.get());
        view->destroy();
    }
    removeAllChildren();
    QZContainer::destroy();
}

void SuiteViews::layout()
{
    QZContainer::layout();
    // The size may be set before `initialize` has run; the background, made there, shows whether
    // the views have been added.
    if (!_background)
        return;
    _background->setWidth(width());
    _background->setHeight(height());
    arrange();
}

// The layout

void SuiteViews::show(int layout)
{
    updateVisibilities();  // a shared desktop may have taken the board's place in the present one
    Layouts::getInstance()->setCurrentLayout(layout);
}

void SuiteViews::followLayout()
{
    using Changed = LayoutPlayModeManagerEvent;
    Layouts::getInstance()->addEventListener({Changed::DID_UPDATE_LAYOUT_DEFAULT, Changed::DID_UPDATE_LAYOUT_MAX_VIDEO,
                                              Changed::DID_UPDATE_LAYOUT_MAX_WB_AND_SHARING},
                                             {this, [this] {
                                                  arrange();
                                                  didTurn(Layouts::getInstance()->currentLayout());
                                              }});
}

void SuiteViews::removeLayoutManagerEvent()
{
    Layouts::getInstance()->removeEventListenersOf(this);
}

// Speaker and banner share the place below the main video, so the banner shows only in the default
// layout, without a speaker and when it isn't empty. Board and shared desktop exclude each other
// in the same way: with a desktop the board is hidden, in every layout.
void SuiteViews::updateVisibilities()
{
    const int layout = Layouts::getInstance()->currentLayout();
    const auto [hasSpeaker, hasDesktop] = _situation();
    const bool showsPeople = layout != Layouts::MAX_WB_AND_SHARING_LAYOUT;
    const bool showsSpeaker = showsPeople && hasSpeaker;
    const bool showsBoard = layout != Layouts::MAX_VIDEO_LAYOUT;
    const bool isDefault = layout == Layouts::DEFAULT_LAYOUT;
    const auto show = [](QZContainer& view, bool isShown) {
        // Visibility is set only where it differs, as this runs at each arrangement.
        if (view.isVisible() != isShown)
            view.setVisible(isShown);
    };
    show(*_views.mainVideo, showsPeople);
    show(*_views.subVideo, showsSpeaker);
    show(*_views.sharingVideo, showsBoard && hasDesktop);
    show(*_views.whiteboard, showsBoard && !hasDesktop);
    show(*_views.banner, isDefault && !showsSpeaker && _views.banner->length() > 0);
    show(*_views.switchableArea, isDefault);
}

SuiteViews::Places SuiteViews::places() const
{
    const bool hasSpeaker = _situation().hasSpeaker;
    const QRectF all(0, 0, width(), height());
    switch (Layouts::getInstance()->currentLayout()) {
    case Layouts::MAX_VIDEO_LAYOUT: {
        const double mainWidth = hasSpeaker ? width() / 2 : width();
        // With a speaker and a width of 1000, both get 500. Without one the main video takes all
        // of it and the other is left with a width of 0.
        return {.mainVideo = {0, 0, mainWidth, height()}, .subVideo = {mainWidth, 0, width() - mainWidth, height()}};
    }
    case Layouts::MAX_WB_AND_SHARING_LAYOUT: {
        const QRectF box = inMiddle(boardShape, all);
        // The board follows `_boardPlace`, but here a shared desktop keeps to the 4:3 box in
        // either case.
        return {.whiteboard = _boardPlace == BoardPlace::Box ? box : all, .sharingVideo = box};
    }
    default: break;
    }
    const double column = optimizeSize(352);
    const double video = optimizeSize(198);
    const double banner = _views.banner->length() > 0 ? optimizeSize(102.7) : 0;
    // The switchable area begins below what is really in the column: two videos with a speaker,
    // else one video and the banner, whose height is 0 when it is empty.
    const double top = video + (hasSpeaker ? video : banner);
    const QRectF beside(column, 0, width() - column, height());
    const QRectF board = _boardPlace == BoardPlace::Box ? inMiddle(boardShape, beside) : beside;
    return {.mainVideo = {0, 0, column, video},
            .subVideo = {0, video, column, hasSpeaker ? video : 0},
            .banner = {0, video, column, banner},
            .switchableArea = {0, top, column, std::max(0.0, height() - top)},
            .whiteboard = board,
            .sharingVideo = board};
}

void SuiteViews::arrange(bool animated)
{
    updateVisibilities();
    const bool isDefault = Layouts::getInstance()->currentLayout() == Layouts::DEFAULT_LAYOUT;
    for (const auto& seat : {_views.mainVideo, _views.subVideo})
        seat->setBackgroundVisible(isDefault);
    Places now = places();
    if (animated && Layouts::getInstance()->currentLayout() == Layouts::MAX_VIDEO_LAYOUT) {
        // One box of 4:3 in the middle, or two side by side
        const bool hasSpeaker = _situation().hasSpeaker;
        // The pair is fitted as one 8:3 box and then halved, so that each is 4:3 and they touch.
        // In 1000 x 600 the box is 1000 x 375 at y = 112.5, and each video 500 x 375.
        now.mainVideo = inMiddle({hasSpeaker ? 8.0 : 4.0, 3.0}, {0, 0, width(), height()});
        if (hasSpeaker) {
            now.mainVideo.setWidth(now.mainVideo.width() / 2);
            now.subVideo = now.mainVideo.translated(now.mainVideo.width(), 0);
        }
    }
    // Banner, board and desktop go to their places at once even when the people move.
    put(*_views.banner, now.banner);
    put(*_views.whiteboard, now.whiteboard);
    put(*_views.sharingVideo, now.sharingVideo);
    // Off the stage nobody would see the movement, so the places are taken directly.
    if (animated && stage()) {
        move(_views.mainVideo, now.mainVideo);
        move(_views.subVideo, now.subVideo);
        move(_views.switchableArea, now.switchableArea);
    } else {
        put(*_views.mainVideo, now.mainVideo);
        put(*_views.subVideo, now.subVideo);
        put(*_views.switchableArea, now.switchableArea);
    }
}

}  // namespace aulivo
