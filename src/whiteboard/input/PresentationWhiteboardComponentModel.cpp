/*
 * Stands between the board's controls, the layer drawn on and the server. Requests are wrapped
 * with the user's id and multicast if role and sync allow it. In sync, a change of page waits for
 * the server's event, and adjustTo then brings the layer, comment and scale into line. Zooming is
 * applied here first, and its echo is skipped by id. Out of sync, pages are turned here from the
 * thumbnails, while the server's page changes, deletions, zooms and drags are ignored.
 */
#include "whiteboard/input/PresentationWhiteboardComponentModel.h"

#include "core/DebugTrace.h"
#include "data/settings/LiveDefine.h"
#include "data/whiteboard/AllPageData.h"
#include "data/whiteboard/ChangePageFixData.h"
#include "data/whiteboard/DeletePageFixData.h"
#include "data/whiteboard/DragData.h"
#include "data/whiteboard/ScaleData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "net/LiveServerConnectionManager.h"
#include "whiteboard/drawing/DrawnMarks.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/input/LiveWhiteboardOperationUtil.h"
#include "whiteboard/input/LiveWhiteboardUploadManager.h"
#include "whiteboard/input/LiveWhiteboardUploadManagerEvent.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"
#include "whiteboard/input/PresentationWhiteboardViewPortEvent.h"
#include "whiteboard/input/PreuploadDocumentData.h"
#include "whiteboard/pages/ImageLayer.h"
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"

namespace aulivo {

using Self = PresentationWhiteboardComponentModel;

void PresentationWhiteboardComponentModel::initialize()
{
    ComponentModel::initialize();
    _statusManager = WhiteboardStatusManager::getInstance();
    _slideManager = PresentationSlideManager::getInstance();
    _slideManager->addEventListener(SlidePlayer::positionChange, {this, &Self::onSlidePosition});
    _slideManager->addEventListener(SlidePlayer::stepChange, {this, &Self::onSlideStep});
    _presentationViewPort = make<PresentationWhiteboardViewPort>();
    _presentationViewPort->addEventListener(PresentationWhiteboardViewPortEvent::REQUEST, {this, &Self::onRequest});
    _uploadManager = LiveWhiteboardUploadManager::getInstance();
    // This event and not DID_COMPLETE_CONVERT_FILE, because it is the one that carries the
    // document.
    _uploadManager->addEventListener(LiveWhiteboardUploadManagerEvent::WILL_COMPLETE_CONVERT_FILE,
                                     {this, &Self::onConverted});

    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    // After any of these the layer is cleared, at 100 per cent and without a comment, so one
    // handler serves them.
    dispatcher->addEventListener(
        {RemoteEvent::COMPLETE_CONNECT_TO_WB, RemoteEvent::ADD_NEW_PAGE, RemoteEvent::DELETE_ALL_PAGE},
        {this, &Self::onEmptyPage});
    dispatcher->addEventListener(RemoteEvent::DELETE_PAGE, {this, &Self::onDeletePages});
    dispatcher->addEventListener(RemoteEvent::CHANGE_PAGE, {this, &Self::onChangePage});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_ALL_PAGE_DATA, {this, &Self::onAllPages});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_CURRENT_PAGE_DATA, {this, &Self::onCurrentPage});
    dispatcher->addEventListener(RemoteEvent::CHANGE_SCALE, {this, &Self::onScale});
    dispatcher->addEventListener(RemoteEvent::DRAG, {this, &Self::onDrag});
    dispatcher->addEventListener(
        RemoteEvent::CHANGE_ASYNC_PAGE,
        {this, [] { DebugTrace::sendLog(u"[PresentationWhiteboardComponentModel] changeAsyncPage"_s); }});
}

void PresentationWhiteboardComponentModel::destroy()
{
    _statusManager->destroy();
    stopListening();
    _slideManager->destroy();
    _presentationViewPort->destroy();
    _invalidSlideStatusTimer->stop();
    ComponentModel::destroy();
}

// To the server

void PresentationWhiteboardComponentModel::callMulticastData(May who, const QString& methodeName,
                                                             const Value& arg) const
{
    // Role and sync are tested here, at the last step, so that callers needn't do it. A request
    // that isn't allowed is dropped without notice.
    if (LiveWhiteboardOperationUtil::enabledMulticastData(who == May::HostsOnly))
        LiveServerConnectionManager::whiteboard()->calling(u"multicast"_s, {envelope(methodeName, arg)});
}

// One message as the others receive it. Kept apart from the sending, because requestUploadDocument
// puts several of them into a single call.
Value PresentationWhiteboardComponentModel::envelope(const QString& methodeName, const Value& arg) const
{
    return Value::record({{u"id"_s, _statusManager->id}, {u"serverMethode"_s, methodeName}, {u"data"_s, arg}});
}

void PresentationWhiteboardComponentModel::onRequest(PresentationWhiteboardViewPortEvent& request)
{
    // The layer's requests thereby pass the same test of role and sync as the model's own.
    callMulticastData(May::SpeakersToo, request.methodName(), request.arg());
}

// Pages

void PresentationWhiteboardComponentModel::requestChangePage(int pageIndex)
{
    // In sync nothing changes here yet: the page turns when the server's event reaches
    // onChangePage.
    if (_statusManager->isSync())
        callMulticastData(May::SpeakersToo, u"changePage"_s, pageIndex);
    else
        showPageHere(pageIndex);
}

void PresentationWhiteboardComponentModel::showPageHere(int pageIndex)
{
    const auto& pages = _statusManager->thumbnailDatas;
    // With 5 pages the indexes 0 to 4 pass, while -1 and 5 are ignored, so a caller may ask for
    // the page beyond either end.
    if (pageIndex < 0 || pageIndex >= std::ssize(pages))
        return;
    const auto page = pages[pageIndex];
    const auto board = _statusManager->mainViewPort();
    const QString url = page->highImageUrl();
    board->clearForPageWith(url);
    // Unlike adjustTo, this doesn't take over the zoom and scroll stored with the page: a page
    // turned here starts at 100 per cent.
    reset();
    // The board gets a copy of the marks, and the thumbnail keeps its own.
    board->changeBackground(ImageLayer::getLayer(url, _statusManager->isAs3(url), true),
                            page->viewPort()->marks()->copy());
    _statusManager->setCurrentPageIndex(pageIndex);
    setCurrentComment(page->comment);
}

void PresentationWhiteboardComponentModel::requestAddNewPage()
{
    callMulticastData(May::SpeakersToo, u"newPage"_s, Value::record({{u"imageComment"_s, u""_s}}));
}

void PresentationWhiteboardComponentModel::requestDeletePages(const std::vector<int>& deleteIndexes)
{
    // Just the number of indexes is compared, so they must not repeat: with 3 pages, {0, 0, 1}
    // would count as all of them.
    if (std::ssize(deleteIndexes) == _statusManager->totalPageLength())
        requestDeleteAllPages();
    else
        callMulticastData(May::HostsOnly, u"deletePages"_s, Value::list({deleteIndexes.begin(), deleteIndexes.end()}));
}

void PresentationWhiteboardComponentModel::requestDeleteAllPages()
{
    callMulticastData(May::HostsOnly, u"deleteAllPage"_s, _statusManager->totalPageLength());
}

void PresentationWhiteboardComponentModel::requestClearPage(int pageIndex)
{
    callMulticastData(May::HostsOnly, u"clearPage"_s, pageIndex);
}

void PresentationWhiteboardComponentModel::requestUndo(int pageIndex)
{
    callMulticastData(May::SpeakersToo, u"undo"_s, pageIndex);
}

void PresentationWhiteboardComponentModel::requestChangeScale(double scale, double zeroBaseScale, bool isSeekEnd)
{
    // The zoom is shown here without waiting for the server, and also for users who may not send.
    // The event carries the own id, by which onScale knows a zoom that needn't be applied again.
    _statusManager->dispathLocalToolEvent(make<ScaleData>(_statusManager->id, scale, zeroBaseScale));
    _presentationViewPort->changeScale(scale);
    callMulticastData(May::SpeakersToo, u"setScale"_s, Value::list({scale, zeroBaseScale}));
    // Read after changeScale, so that the position belongs to the new zoom. The steps before the
    // last send the scale alone.
    if (isSeekEnd)
        callMulticastData(May::SpeakersToo, u"setDragPointData"_s, _presentationViewPort->getViewPositionArray());
}

// Documents

std::vector<std::shared_ptr<PreuploadDocumentData>> PresentationWhiteboardComponentModel::preuploadDocuments()
{
    std::vector<std::shared_ptr<PreuploadDocumentData>> documents;
    // Without settings the list stays empty.
    if (const auto settings = LiveDefine::getInstance()) {
        for (const Value& document : settings->uploadedImageDocuments().items())
            documents.push_back(make<PreuploadDocumentData>(document));
    }
    return documents;
}

void PresentationWhiteboardComponentModel::requestUploadDocument(const PreuploadDocumentData& document)
{
    // Tested here because the call below doesn't go through callMulticastData, which would
    // otherwise do it.
    if (!LiveWhiteboardOperationUtil::enabledMulticastData(true))
        return;
    const QString setImage = document.isAnimation() ? u"setSwfImagePath"_s : u"setOriginalImagePath"_s;
    // Everything goes out as one call, in the order in which it has to be carried out. The image
    // names no page, so it must directly follow the newPage it belongs to. A document with 2 files
    // makes 7 messages: the flag, two for each file, the flag again and the change of page.
    Value calls = Value::list({envelope(u"setImageLoadingFlag"_s, document.name)});
    for (const ImageData& file : document.files) {
        calls.append(envelope(u"newPage"_s, Value::record({{u"imageComment"_s, file.comment}})));
        calls.append(envelope(setImage, Value::record({{u"imagePath"_s, file.imageURL},
                                                       {u"imageKey"_s, file.fileKey},
                                                       {u"imageComment"_s, file.comment}})));
    }
    calls.append(envelope(u"setImageLoadingFlag"_s, false));
    // Pages count from 0 and the new ones aren't in the total yet: with 3 pages, 0 to 2, the first
    // new one gets index 3.
    calls.append(envelope(u"changePage"_s, _statusManager->totalPageLength()));  // its first one
    LiveServerConnectionManager::whiteboard()->calling(u"multicastMultipleData"_s, {calls});
}

void PresentationWhiteboardComponentModel::onConverted(LiveWhiteboardUploadManagerEvent& event)
{
    if (event.data())
        requestUploadDocument(*event.data());
}

// Slides

void PresentationWhiteboardComponentModel::requestPlayFromStepAnimation()
{
    const double position = _slideManager->playbackProgress();
    const double step = _slideManager->currentStepIndex();
    const int page = _statusManager->currentPageIndex();
    // At position 1 the slide has been played to its end, and nothing is left to start.
    if (!_slideManager->isExistSlide() || position == 1)
        return;
    // Steps count from 0. With 4 steps, a request during step 1 plays from step 2. In the last
    // one, step 3, there is no next: it is played from the present position if it hasn't begun,
    // and otherwise nothing is sent.
    if (step < _slideManager->animationStepsCount() - 1)
        callMulticastData(May::SpeakersToo, u"playFromStep"_s,
                          Value::record({{u"step"_s, step + 1}, {u"page"_s, page}}));
    else if (_slideManager->currentStepProgress() == 0)
        callMulticastData(May::SpeakersToo, u"playFromPosition"_s,
                          Value::record({{u"position"_s, position}, {u"page"_s, page}}));
}

void PresentationWhiteboardComponentModel::requestPauseAtEntAnimation()
{
    const double step = _slideManager->currentStepIndex();
    const int page = _statusManager->currentPageIndex();
    if (!_slideManager->isExistSlide() || _slideManager->playbackProgress() == 0)
        return;
    // From step 2 the slide goes back to the end of step 1. Step 0 has none before it, so it
    // returns to position 0, provided it has moved at all.
    if (step > 0)
        callMulticastData(May::SpeakersToo, u"pauseAtStepEnd"_s,
                          Value::record({{u"step"_s, step - 1}, {u"page"_s, page}}));
    else if (_slideManager->currentStepProgress() > 0)
        callMulticastData(May::SpeakersToo, u"pauseAtPosition"_s,
                          Value::record({{u"position"_s, 0}, {u"page"_s, page}}));
}

void PresentationWhiteboardComponentModel::onSlidePosition()
{
    // Positions can come in quick succession, so the timer started by one that was sent holds back
    // those that follow. The end, position 1, still passes, or the others might stop just short of
    // it; container slides are exempt altogether.
    const bool isTooSoon = _invalidSlideStatusTimer->isRunning() && _slideManager->playbackProgress() != 1;
    if (isTooSoon && !_slideManager->isContainerSlide())
        return;
    sendSlidePosition();
    // A position that passed as an exception leaves the running timer alone, so it doesn't delay
    // the moment when ordinary ones may pass again.
    if (_invalidSlideStatusTimer->isRunning())
        return;
    _invalidSlideStatusTimer->restart();
}

void PresentationWhiteboardComponentModel::onSlideStep()
{
    // Sent past the timer, so that a new step doesn't go out without its position.
    sendSlidePosition();
    callMulticastData(May::HostsOnly, u"setAnimationStep"_s,
                      Value::record({{u"step"_s, _slideManager->currentStepIndex()},
                                     {u"page"_s, _statusManager->currentPageIndex()}}));
}

void PresentationWhiteboardComponentModel::sendSlidePosition()
{
    // Hosts only, although speakers may start and pause a slide too: a speaker's own player raises
    // the same events, but they aren't sent on. The page goes along to tell which slide is meant.
    callMulticastData(May::HostsOnly, u"setAnimationPosition"_s,
                      Value::record({{u"position"_s, _slideManager->playbackProgress()},
                                     {u"page"_s, _statusManager->currentPageIndex()}}));
}

// What the server tells: the layer shows the part of the page that the board shows

void PresentationWhiteboardComponentModel::reset()
{
    _presentationViewPort->clear();
    // The same zoom in both measures: 100 per cent, and 0 above it.
    _statusManager->dispathRemoteScaleEvent(100, 0);
}

void PresentationWhiteboardComponentModel::adjustTo(const std::shared_ptr<PageData>& page)
{
    // Done even when no page follows, so that nothing of the old one stays on the layer.
    reset();
    if (!page)
        return;
    // A stored scale that doesn't count as a zoom is replaced by 100, which keeps both measures
    // below consistent: a page at 150 gives 150 and 50.
    const double scale = PagedBoard::isZoom(page->scale()) ? page->scale() : 100;
    setCurrentComment(page->comment);
    _presentationViewPort->changeScale(scale);
    _presentationViewPort->scrollView(page->scrollPoint());
    _statusManager->dispathRemoteScaleEvent(scale, scale - 100);
}

void PresentationWhiteboardComponentModel::setCurrentComment(const QString& comment)
{
    using Told = PresentationWhiteboardComponentModelEvent;
    // Set before the event, which doesn't carry the text itself: listeners read it from
    // currentComment.
    _currentComment = comment;
    dispatchEvent(make<Told>(Told::DID_CHANGE_IMAGE_COMMENT));
}

void PresentationWhiteboardComponentModel::onEmptyPage()
{
    // Whoever turns the pages alone keeps the page being looked at.
    if (_statusManager->isUnsync())
        return;
    reset();
    setCurrentComment({});
}

void PresentationWhiteboardComponentModel::onDeletePages(RemoteEvent& event)
{
    // The event brings the page to show after the deletion. It may be missing, and then adjustTo
    // just resets the layer.
    if (const auto removal = event.record<DeletePageFixData>(); removal && _statusManager->isSync())
        adjustTo(removal->pageData);
}

void PresentationWhiteboardComponentModel::onChangePage(RemoteEvent& event)
{
    if (const auto change = event.record<ChangePageFixData>(); change && _statusManager->isSync())
        adjustTo(change->pageData);
}

void PresentationWhiteboardComponentModel::onAllPages(RemoteEvent& event)
{
    // Followed out of sync as well, unlike a changed or deleted page; the same goes for
    // onCurrentPage.
    if (const auto all = event.record<AllPageData>())
        adjustTo(all->currentPage());
}

void PresentationWhiteboardComponentModel::onCurrentPage(RemoteEvent& event)
{
    // If the event holds no page, the layer is still reset.
    adjustTo(event.record<PageData>());
}

void PresentationWhiteboardComponentModel::onScale(RemoteEvent& event)
{
    const auto zoom = event.record<ScaleData>();
    // The own zoom was applied when it was requested. Applying its echo could throw the view back
    // to an older value while the user is still zooming.
    if (!zoom || zoom->id == _statusManager->id || _statusManager->isUnsync())
        return;
    _presentationViewPort->changeScale(zoom->scale);
    _statusManager->dispathRemoteScaleEvent(zoom->scale, zoom->zeroBaseScale);
}

void PresentationWhiteboardComponentModel::onDrag(RemoteEvent& event)
{
    const auto drag = event.record<DragData>();
    // The same rule as for the zoom: own drags and those that arrive out of sync are skipped. The
    // point moves the view and leaves the scale as it is.
    if (drag && drag->id != _statusManager->id && _statusManager->isSync())
        _presentationViewPort->scrollView(drag->point);
}

}  // namespace aulivo
