/*
 * Replays a recorded whiteboard. With each clock event, checkPageChanges finds the page to show,
 * then replayPage applies the events due on it and moves the pointers. Three cursors keep the
 * places: _pageChanges for the scene's page changes, _pageEvents for the shown page, started again
 * with each page, and _pointerEvents for the pointers of all pages together. Animated slides
 * follow only while the clock plays; a position that comes before its slide exists waits in
 * _waitingPosition.
 */
#include "ondemand/whiteboard/OndemandWhiteboardComponentModel.h"

#include <cmath>

#include "core/DebugTrace.h"
#include "data/recording/RecordEventConst.h"
#include "data/settings/OndemandDefine.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "whiteboard/drawing/PresentationControllerCreateEvent.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLayer.h"

namespace aulivo {

using Self = OndemandWhiteboardComponentModel;
using Clock = OndemandTimelineManagerEvent;
using Code = RecordEventConst;

namespace {

bool isOfPointer(const std::shared_ptr<OndemandWhiteboardEventData>& event)
{
    return event->eventType == Code::SEND_MOUSE_SHOW || event->eventType == Code::SEND_MOUSE_POINT;
}

// Gathers the pointer events of all pages by scene, so that pointers can be replayed whichever
// page is shown.
OndemandRecordData<OndemandWhiteboardEventData> pointersOnAllPages()
{
    const auto recording = OndemandData::getInstance();
    OndemandRecordData<OndemandWhiteboardEventData> pointers;
    for (int scene = 0; scene < std::ssize(recording->recTimes); ++scene) {
        auto& events = pointers.scene.emplace_back();
        for (const auto& page : recording->pageDataCollection)
            std::ranges::copy_if(page.of(scene), std::back_inserter(events), isOfPointer);
        // The events were appended page by page and the cursor takes them in order of time. Being
        // stable, the sort leaves events of the same time in page order.
        std::ranges::stable_sort(events, {}, &OndemandEventData::eventTime);
    }
    return pointers;
}

}  // namespace

void OndemandWhiteboardComponentModel::initialize()
{
    StoredWhiteboardComponentModel::initialize();
    statusManager()->storeServer = OndemandDefine::getInstance()->imageStoreServer();
    slideManager()->addEventListener(PresentationControllerCreateEvent::DID_CREATE, {this, &Self::didCreateSlide});
    OndemandCore::getInstance()->addEventListener(OndemandCoreEvent::DID_CONNECT_TO_STREAMING_SERVER,
                                                  {this, &Self::renewPicture});
    _pointers = pointersOnAllPages();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener({Clock::DID_CHANGE_TIMELINE, Clock::DID_SEEK_NEXT_TIMELINE}, {this, &Self::advance});
    _clock->addEventListener({Clock::DID_CHANGE_SCENE, Clock::DID_SEEK_PREV_TIMELINE}, {this, &Self::beginAnew});
    _clock->addEventListener(Clock::DID_START_TIMELINE, {this, &Self::didStart});
    _clock->addEventListener(Clock::DID_PAUSE_TIMELINE, {this, &Self::didPause});
}

void OndemandWhiteboardComponentModel::destroy()
{
    // Comes before the clock is reset, so that nothing the reset may send is replayed here.
    stopListening();
    // Emptying _clock makes a second call skip the reset.
    if (const auto clock = std::exchange(_clock, nullptr)) {
        clock->init();
        OndemandData::getInstance()->init();
    }
    StoredWhiteboardComponentModel::destroy();
}

// The clock

void OndemandWhiteboardComponentModel::advance(Clock& event)
{
    // The page comes first: show starts _pageEvents again, and replayPage then draws on the new
    // page.
    checkPageChanges(event.time(), event.scene());
    replayPage(event.time(), event.scene(), event.type() != Clock::DID_CHANGE_TIMELINE);
}

void OndemandWhiteboardComponentModel::beginAnew(Clock& event)
{
    _pageChanges.beginAnew();
    // Makes even the same page count as a change, so that it is set up again and its events are
    // replayed on a fresh state.
    _pageIndex = NO_PAGE;
    _pointerEvents.beginAnew();
    tools()->clearAllPointers();
    advance(event);
    // No page change is due yet at this time, so the board must not keep the page from before the
    // jump.
    if (_pageIndex == NO_PAGE)
        replacePage({});
}

// The page

bool OndemandWhiteboardComponentModel::exists(int pageIndex)
{
    return pageIndex >= 0 &&
           static_cast<std::size_t>(pageIndex) < OndemandData::getInstance()->pageDataCollection.size();
}

void OndemandWhiteboardComponentModel::checkPageChanges(int timeMs, int scene)
{
    const auto recording = OndemandData::getInstance();
    const auto& changes = recording->whiteboardData;
    // Only the last page due is shown: a jump across changes to 2, 5 and 3 shows 3 alone. Leaving
    // page 4 and coming back within one step changes nothing, and its events simply go on.
    int page = _pageIndex;
    while (const auto change = _pageChanges.take(changes, scene, timeMs)) {
        if (exists(change->pageIndex))
            page = change->pageIndex;
    }
    if (page == _pageIndex)
        return;
    show(page, scene);
    if (const auto next = _pageChanges.upcoming(changes))
        preload(next->pageIndex);
}

void OndemandWhiteboardComponentModel::show(int pageIndex, int scene)
{
    _pageIndex = pageIndex;
    _pageEvents.beginAnew();
    const auto recording = OndemandData::getInstance();
    const auto& page = recording->pageDataCollection[pageIndex].meta;
    // The page's stored state for this scene is the ground on which replayPage then applies the
    // events.
    turnTo(page.image, *page.status.at(scene), page.tool.at(scene));
    // Takes three numbers, the scale and the two of the scroll position. With fewer, the view
    // stays as turnTo left it.
    if (const Value scale = page.scale.at(scene); scale.size() > 2) {
        viewPort()->changeScale(scale[0].toNumber());
        viewPort()->scrollView({scale[1].toNumber(), scale[2].toNumber()});
    }
}

void OndemandWhiteboardComponentModel::preload(int pageIndex) const
{
    if (!exists(pageIndex))
        return;
    const auto recording = OndemandData::getInstance();
    const QString& image = recording->pageDataCollection[pageIndex].meta.image;
    if (image.isEmpty())
        return;
    constexpr bool isPreload = true;
    const QString url = statusManager()->getIimagePath(image, forceJpgMode());
    ImageLayer::getLayer(url, statusManager()->isAs3(url), isPreload);
    DebugTrace::sendLog(u"[OndemandWhiteboardComponentModel] preload "_s + url);
}

void OndemandWhiteboardComponentModel::replayPage(int timeMs, int scene, bool isSeek)
{
    if (_pageIndex == NO_PAGE)
        return;
    const auto recording = OndemandData::getInstance();
    const auto& page = recording->pageDataCollection[_pageIndex];
    std::shared_ptr<WhiteboardEventData> slidePosition;
    while (const auto event = _pageEvents.take(page, scene, timeMs - 1)) {  // a moment later than the page itself
        if (isOfPointer(event))
            continue;
        // Compares seconds rounded to the nearest. At 10400 an event of 9600 counts as second 10
        // like the clock and is executed, while one of 9400 counts as 9 and is stale.
        const bool isStale = std::floor(timeMs / 1000.0 + 0.5) > std::floor(event->eventTime() / 1000.0 + 0.5);
        if (event->eventType != Code::PLAY_SWF_PRESENTATION_FROM_POSITION || !isStale)
            execute(*event);
        else if (event->data)
            slidePosition = event->data;
        // This event was executed just above, so a stale position from before it would move the
        // slide away again.
        if (event->eventType == Code::PAUSE_SWF_PRESENTATION_AT_POSITION)
            slidePosition.reset();  // it stands there
    }
    // In normal running a stale position is dropped. After a jump the last one is needed, or the
    // slide would stay at its former picture.
    if (isSeek && slidePosition)
        didSeekSlide(slidePosition->value.toNumber());
    // This cursor isn't started again when the page changes, as its list spans all pages.
    while (const auto event = _pointerEvents.take(_pointers, scene, timeMs - 1)) {
        if (event->data)
            restore(*event->data);
    }
}

void OndemandWhiteboardComponentModel::execute(const OndemandWhiteboardEventData& event)
{
    if (event.eventType == Code::CLEAR_PAGE)
        clear(true);
    else if (event.eventType == Code::UNDO)
        undo();
    else if (event.eventType >= Code::PLAY_SWF_PRESENTATION_FROM_STEP)
        executeSlide(event);
    else if (event.data && event.eventType != Code::FIX_DRAW)  // the line's last point came before
        restore(*event.data);
}

// The animation of a slide

bool OndemandWhiteboardComponentModel::canPlaySlide() const
{
    return !forceJpgMode() && slideManager()->isExistSlide() && _clock->isPlaying();
}

void OndemandWhiteboardComponentModel::executeSlide(const OndemandWhiteboardEventData& event)
{
    if (!event.data)
        return;
    const double number = event.data->value.toNumber();
    // The order of the cases matters. A status is applied and an early position is kept even while
    // the clock rests; the cases after canPlaySlide need a playing clock.
    if (event.eventType == Code::CHANGE_SWF_PRESENTATION_STATUS) {
        const auto& status = static_cast<const AnimationSwfStatusData&>(*event.data);
        if (!forceJpgMode())
            slideManager()->setAnimationStatus(status.isPlayingAnimation, status.animationPosition);
    } else if (event.eventType == Code::PLAY_SWF_PRESENTATION_FROM_POSITION && !slideManager()->isExistSlide()) {
        // A later position replaces an earlier one, so the slide gets only the newest when it is
        // created.
        _waitingPosition = number;
    } else if (!canPlaySlide()) {
        return;
    } else if (event.eventType == Code::PAUSE_SWF_PRESENTATION_AT_STEP) {
        slideManager()->pauseAtStepEnd(number);
    } else if (event.eventType != Code::PLAY_SWF_PRESENTATION_FROM_STEP) {  // its picture follows as a position
        slideManager()->pauseAtPosition(number);
    }
}

void OndemandWhiteboardComponentModel::didSeekSlide(double position)
{
    if (canPlaySlide())
        slideManager()->pauseAtPosition(position);
}

void OndemandWhiteboardComponentModel::didCreateSlide()
{
    // Emptied with the reading, so that the next slide doesn't get a position meant for this one.
    if (const auto position = std::exchange(_waitingPosition, std::nullopt))
        slideManager()->pauseAtPosition(*position);
}

/// A slide goes on where it was interrupted. After a jump its position was told anew.
void OndemandWhiteboardComponentModel::didStart(Clock& event)
{
    // Paused at 12000 and started at 12000, the slide plays on. Started at 30000 after a jump, it
    // is left where the replay put it.
    if (event.time() == _pausedAt)
        slideManager()->play();
}

void OndemandWhiteboardComponentModel::didPause(Clock& event)
{
    _pausedAt = event.time();
    slideManager()->pause();
}

}  // namespace aulivo
