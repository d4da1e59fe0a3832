/*
 * Keeps the whiteboard of a live room in step with the server. Remote events arrive through the
 * dispatcher, and their records end in show for whole pages, in restore for single drawings or in
 * the slide manager for animations. Most handlers first ask isFollowing, since a user who turns
 * the pages himself must not be pulled along; coming back to sync mode fetches the current page to
 * make up for what was skipped. Beside this a timer watches for the server's keep-alive messages,
 * and each silence sets a flag, sends a ping and logs a warning.
 */
#include "whiteboard/LiveWhiteboardComponentModel.h"

#include <cmath>

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/settings/LiveDefine.h"
#include "data/whiteboard/AllPageData.h"
#include "data/whiteboard/AnimationPlayFromPositionData.h"
#include "data/whiteboard/ChangePageFixData.h"
#include "data/whiteboard/DeletePageFixData.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveCommunicationStream.h"
#include "net/LiveServerConnectionManager.h"
#include "net/NetworkWatch.h"
#include "runtime/value/Numbers.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardLocalToolEvent.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardStatusManagerEvent.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/input/LiveWhiteboardOperationUtil.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"
#include "whiteboard/pages/WhiteboardViewportErrorManager.h"

namespace aulivo {

using Self = LiveWhiteboardComponentModel;

namespace {

void logImageTrouble(const WhiteboardViewportErrorEvent& event)
{
    using Log = LiveClientEventNames;
    using Trouble = WhiteboardViewportErrorEvent;
    static const std::map<int, QString> lines = {
        {Trouble::IMAGE_FAILED, Log::WARNING_WB_FAILED_LOADING_IMAGE},
        {Trouble::THUMBNAIL_FAILED, Log::WARNING_WB_FAILED_LOADING_THUMBNAIL_IMAGE},
        {Trouble::IMAGE_UNUSABLE, Log::WARNING_WB_VALID_LOADING_IMAGE},
        {Trouble::IMAGE_SLOW, Log::WARNING_TOO_MANY_TIME_WB_LOADING_IMAGE},
    };
    // A new error type needs its own line in the table, since at() throws for a key that isn't
    // there.
    ClientEventLogger::submit(lines.at(event.errorType()), event.errorDesc());
}

}  // namespace

void LiveWhiteboardComponentModel::initialize()
{
    WhiteboardComponentModel::initialize();
    const auto seminar = LiveDefine::getInstance();
    statusManager()->storeServer = seminar->imageStoreServer();
    // The more there are to hear of it, the less often a drawing is sent
    PresentationWhiteboardViewPort::CUSTOM_TOOL_SEND_DURATION = std::ceil(seminar->audienceCapacity() / 1000) * 200;

    _keepAliveTimer->addEventListener(Timer::timer, {this, &Self::onSilence});
    statusManager()->addEventListener(WhiteboardLocalToolEvent::CHANGE, {this, &Self::onLocalTool});
    statusManager()->addEventListener(WhiteboardStatusManagerEvent::DID_CHANGE_SYNC_MODE,
                                      {this, &Self::onSyncModeChange});
    statusManager()->addEventListener(WhiteboardStatusManagerEvent::DID_CHANGE_PAGE_INDEX,
                                      {this, &Self::onPageIndexChange});
    WhiteboardViewportErrorManager::getInstance()->addEventListener(
        WhiteboardViewportErrorEvent::DID_ERROR,
        {this, [](const WhiteboardViewportErrorEvent& event) { logImageTrouble(event); }});
    followRoom();
    followServer();
    // The connection may have been made before this model began to listen, and its event would
    // then never come; otherwise COMPLETE_CONNECT_TO_WB leads to the same call.
    if (LiveServerConnectionManager::whiteboard()->isConnected())
        askForPage();
}

void LiveWhiteboardComponentModel::followRoom()
{
    using Changed = LiveRoomDataPropertyChangeEvent;
    const auto room = LiveRoomDataManager::getInstance();
    room->follow({Changed::DID_CHANGE_PUBLISHING}, this, &Self::onPublishingChange);
    if (MyUserData::getInstance()->asAudience())
        room->addEventListener(Changed::DID_CHANGE_LINK_PERMISSION, {this, &Self::onLinkPermissionChange});
}

void LiveWhiteboardComponentModel::followServer()
{
    using E = RemoteEvent;
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(E::COMPLETE_CONNECT_TO_WB, {this, &Self::askForPage});
    dispatcher->addEventListener(E::ACCEPT_CURRENT_PAGE_DATA, {this, &Self::onCurrentPage});
    dispatcher->addEventListener(E::ACCEPT_ALL_PAGE_DATA, {this, &Self::onAllPages});
    dispatcher->addEventListener(E::CHANGE_PAGE, {this, &Self::onChangePage});
    dispatcher->addEventListener(E::DELETE_PAGE, {this, &Self::onDeletePages});
    // A new page and the deletion of all pages look the same to a follower: an empty board.
    dispatcher->addEventListener({E::ADD_NEW_PAGE, E::DELETE_ALL_PAGE}, {this, &Self::onEmptyPage});
    dispatcher->addEventListener(E::CLEAR_PAGE, {this, &Self::onClearPage});
    dispatcher->addEventListener(E::UNDO_PAGE, {this, &Self::onUndo});
    dispatcher->addEventListener({E::START_DRAW, E::DRAW_LINE, E::DRAW_SHAPE, E::DRAW_TEXT, E::CHANGE_SCALE, E::DRAG,
                                  E::UPDATE_POINTER, E::MOVE_POINTER},
                                 {this, &Self::onTool});
    dispatcher->addEventListener({E::PLAY_ANIMATION_FROM_STEP, E::PLAY_ANIMATION_FROM_POSITION,
                                  E::PAUSE_ANIMATION_AT_STEP_END, E::PAUSE_ANIMATION_AT_POSITION},
                                 {this, &Self::onSlide});
    dispatcher->addEventListener(E::KEEP_ALIVE_WHITEBOARD_SERVER, {this, &Self::onKeepAlive});
    // Silence after the end of the seminar must not count as a lost server.
    dispatcher->addEventListener(E::END_SEMINAR, {this, [this] { _keepAliveTimer->reset(); }});
    // onSilence needs it, so this has to run before the keep-alive timer is first started.
    _core = LiveCore::getInstance();
    _core->addEventListener(LiveCoreEvent::DID_RECONNECT_TO_WHITEBOARD_SERVER, {this, &Self::onReconnected});
    _core->addEventListener(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS, {this, &Self::renewPicture});
}

void LiveWhiteboardComponentModel::destroy()
{
    _keepAliveTimer->stop();
    WhiteboardComponentModel::destroy();
}

bool LiveWhiteboardComponentModel::mayBeSeen() const
{
    // The host sees the board even while the room isn't publishing, everybody else only when it
    // is.
    return LiveRoomDataManager::getInstance()->publishing() || MyUserData::getInstance()->asHost();
}

bool LiveWhiteboardComponentModel::isFollowing() const
{
    return statusManager()->isSync();
}

void LiveWhiteboardComponentModel::onSyncModeChange()
{
    // Leaving sync mode changes nothing on the board. On the return the page is fetched, because
    // the page changes, clears and undos that came meanwhile were passed over.
    if (!isFollowing())
        return;
    tools()->clearAllPointers();  // nobody says again which have gone meanwhile
    retrieveCurrentPageData();
}

/// Who turns the pages just here doesn't wait for the picture of the presenter's.
void LiveWhiteboardComponentModel::onPageIndexChange()
{
    if (!isFollowing())
        setRestorable(mayBeSeen());
}

void LiveWhiteboardComponentModel::onLinkPermissionChange()
{
    // Without the permission a user may no longer turn pages on his own. If this changes the mode,
    // onSyncModeChange then fetches the presenter's page.
    if (!LiveRoomDataManager::getInstance()->linkPermission())
        statusManager()->setSyncMode(WhiteboardStatusManager::WB_MODE_SYNC);
}

void LiveWhiteboardComponentModel::onLocalTool(WhiteboardLocalToolEvent& event)
{
    // A drawing made here takes the same way onto the page as one from others in onTool.
    restore(*event.value());
}

// The page

void LiveWhiteboardComponentModel::askForPage()
{
    // What is on the board belongs to the time before this connection, so it goes before the page
    // is asked for. The wait for the first keep-alive message starts here too.
    viewPort()->clearForNextPage();
    tools()->clearAllPointers();
    retrieveCurrentPageData();
    awaitKeepAlive();
}

void LiveWhiteboardComponentModel::onReconnected()
{
    renewPicture();
    // Looked up after the reconnect, so that the listener sits on the stream now in use.
    LiveCommunicationStream::getCommunicationStream(ConnectionType::WHITEBOARD)
        ->addEventListener(StatusEvent::netStatus, {this, &Self::onNewsStatus});
}

/// The pages may have come before the stream on which the server tells what happens to them. Nobody repeats what was
/// said in between.
void LiveWhiteboardComponentModel::onNewsStatus(StatusEvent& event)
{
    if (event.code() != u"NetStream.Play.Start")
        return;
    // Once the thumbnails are there, the whole list is asked for, as pages may have been added or
    // deleted in between; before that the current page is enough.
    const bool knowsAllPages = !statusManager()->thumbnailDatas.empty();
    LiveServerConnectionManager::whiteboard()->calling(knowsAllPages ? u"getAllPageData"_s : u"getCurrentPageData"_s);
}

void LiveWhiteboardComponentModel::retrieveCurrentPageData()
{
    // Returns without the page: it comes later as ACCEPT_CURRENT_PAGE_DATA and is shown by
    // onCurrentPage, if the user is still following by then.
    LiveServerConnectionManager::whiteboard()->calling(u"getCurrentPageData"_s);
}

void LiveWhiteboardComponentModel::show(const std::shared_ptr<PageData>& page)
{
    // No page means an empty board, so handlers that want to ignore a missing record must check it
    // before they call this.
    if (!page) {
        replacePage({});
        return;
    }
    // The animation state is in place before the new picture comes; drawings, zoom and scroll
    // point then apply to that picture. Zoom goes before scroll, as the way a page can be scrolled
    // depends on its scale.
    slideManager()->setAnimationStatus(page->isPlayingAnimation(), page->animationPosition(), page->animationStep());
    replacePage(page->image);
    tools()->createCurrentLineView(page->drawData);
    viewPort()->changeScale(page->scale());
    viewPort()->scrollView(page->scrollPoint());
}

void LiveWhiteboardComponentModel::onCurrentPage(RemoteEvent& event)
{
    // An event without a page is dropped; passed on to show, it would empty the board.
    if (const auto page = event.record<PageData>(); page && isFollowing())
        show(page);
}

void LiveWhiteboardComponentModel::onAllPages(RemoteEvent& event)
{
    const auto all = event.record<AllPageData>();
    if (!all)
        return;
    if (isFollowing()) {
        show(all->currentPage());
        return;
    }
    // Who turns the pages himself stays on his own: his page index is first looked up in the list
    // that came, which gives the place to take the page from.
    show(all->getPage(all->whereaboutsOf(statusManager()->currentPageIndex())));
    viewPort()->changeScale(100);  // the zoom is the presenter's
}

void LiveWhiteboardComponentModel::onChangePage(RemoteEvent& event)
{
    const auto change = event.record<ChangePageFixData>();
    if (!change || !isFollowing())
        return;
    setRestorable(false);
    show(change->pageData);
}

void LiveWhiteboardComponentModel::onDeletePages(RemoteEvent& event)
{
    // Not limited to followers, unlike the other page events: the page that somebody has turned to
    // by himself may be among the deleted ones.
    const auto removal = event.record<DeletePageFixData>();
    if (!removal)
        return;
    show(removal->pageData);
    // Even if there is no such page: the list of pages is made later, hears of it later, and sets one that exists.
    statusManager()->setCurrentPageIndex(numbers::toInt32(removal->showTargetIndex));
}

void LiveWhiteboardComponentModel::onEmptyPage()
{
    if (isFollowing())
        show(nullptr);
}

void LiveWhiteboardComponentModel::onClearPage()
{
    // Somebody who has turned to another page would lose the drawings there. The same holds for
    // undo.
    if (isFollowing())
        clear(true);
}

void LiveWhiteboardComponentModel::onUndo()
{
    if (isFollowing())
        undo();
}

// What others do on it

void LiveWhiteboardComponentModel::onTool(RemoteEvent& event)
{
    const auto record = event.record<WhiteboardEventData>();
    // The server may send a user's own drawings back to him. Only those with a remote id go on, as
    // his own were restored by onLocalTool already.
    if (record && LiveWhiteboardOperationUtil::getIsRemoteData(record->id))
        restore(*record);
}

void LiveWhiteboardComponentModel::onSlide(RemoteEvent& event)
{
    const auto slide = slideManager();
    // Steps and positions refer to the presenter's slide, so they mean nothing on another page or
    // on one without a slide.
    if (!isFollowing() || !slide->isExistSlide())
        return;
    // Used by the first three cases; playing from a position reads a record instead.
    const double number = event.value().toNumber();
    if (event.type() == RemoteEvent::PLAY_ANIMATION_FROM_STEP) {
        slide->playFromStep(number);
    } else if (event.type() == RemoteEvent::PAUSE_ANIMATION_AT_STEP_END) {
        slide->pauseAtStepEnd(number);
    } else if (event.type() == RemoteEvent::PAUSE_ANIMATION_AT_POSITION) {
        slide->pauseAtPosition(number);
    } else if (const auto start = event.record<AnimationPlayFromPositionData>()) {
        // Goes to the position first, so that currentStepIndex tells the step it lies in.
        slide->pauseAtPosition(start->position);
        const double step = slide->currentStepIndex();
        // With 5 steps, a position in step 2 goes on with step 3. Step 4 is the last and has no
        // next one, so there the animation plays on from the position itself.
        if (step < slide->animationStepsCount() - 1)
            slide->playFromStep(step + 1);
        else
            slide->playFromPosition(start->position);
    }
}

// Whether the server is there

void LiveWhiteboardComponentModel::awaitKeepAlive()
{
    _keepAliveTimer->restart();
}

void LiveWhiteboardComponentModel::onKeepAlive()
{
    // Any keep-alive message takes back the flag that onSilence has set, and the wait begins anew.
    LiveServerConnectionManager::whiteboard()->timeoutKeepAlive = false;
    awaitKeepAlive();
}

void LiveWhiteboardComponentModel::onSilence()
{
    const auto server = LiveServerConnectionManager::whiteboard();
    if (!server->isConnected())
        return;  // the next connect goes on with it
    server->timeoutKeepAlive = true;
    server->calling(u"pinging"_s);
    ClientEventLogger::submit(LiveClientEventNames::WARNING_WB_SERVER_PING_TIMEOUT);
    _core->network()->doubt();
    // While the connection stands and the server remains silent, the ping and the warning are
    // repeated each time the timer runs out.
    awaitKeepAlive();
}

}  // namespace aulivo
