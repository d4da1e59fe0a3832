/*
 * Keeps one viewport, the tools that draw on it and the slide manager in step. replacePage empties
 * the viewport and hands the picture's address to the tools; their loading events come back to
 * didChangeImageLoadingStatus, which sets whether the board is live or a snapshot and then passes
 * them on. Records of what somebody did go through restore to the viewport or the tools. The
 * viewport is reached through the status manager, so it is there from initialize until destroy.
 */
#include "whiteboard/WhiteboardComponentModel.h"

#include "data/whiteboard/DragData.h"
#include "data/whiteboard/ScaleData.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLayer.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"

namespace aulivo {

void WhiteboardComponentModel::initialize()
{
    using Loading = ImageLoadResultEvent;
    ComponentModel::initialize();
    _statusManager = WhiteboardStatusManager::getInstance();
    _slideManager = PresentationSlideManager::getInstance();
    _tools = make<RemoteWhitebordToolManager>(viewPort());
    _tools->addEventListener({Loading::WILL_LOAD, Loading::DID_SUCCESS_LOAD, Loading::DID_ERROR_LOAD},
                             {this, &WhiteboardComponentModel::didChangeImageLoadingStatus});
    // The flag starts out false, so this counts as a change and clears the snapshot.
    setRestorable(true);
}

void WhiteboardComponentModel::destroy()
{
    stopListening();
    // A second call passes this block, as the pointer is empty by then. What needs the viewport
    // comes before the exchange, since viewPort() gives none afterwards.
    if (_statusManager) {
        viewPort()->clearSnapshot();
        clear();
        _tools.reset();
        _statusManager->initMainViewPort();
        std::exchange(_statusManager, nullptr)->destroy();
        std::exchange(_slideManager, nullptr)->destroy();
        ImageLayer::stopLoading();
    }
    ComponentModel::destroy();
}

std::shared_ptr<WhiteboardViewport> WhiteboardComponentModel::viewPort() const
{
    return _statusManager ? _statusManager->mainViewPort() : nullptr;
}

void WhiteboardComponentModel::setPointerIconCreateFunction(std::function<std::shared_ptr<Node>()> create)
{
    _tools->pointerIconCreateFunction = std::move(create);
}

// What is on the board

void WhiteboardComponentModel::clear(bool protectImage)
{
    if (const auto board = viewPort())
        board->clear(protectImage);
}

void WhiteboardComponentModel::undo()
{
    if (const auto board = viewPort())
        board->undo();
}

void WhiteboardComponentModel::restore(const WhiteboardEventData& record)
{
    // The first type that fits decides; whatever is neither zoom, scrolling nor pointer goes to
    // the tools' own restore.
    if (const auto* zoom = dynamic_cast<const ScaleData*>(&record))
        viewPort()->changeScale(zoom->scale);
    else if (const auto* drag = dynamic_cast<const DragData*>(&record))
        viewPort()->scrollView(drag->point);
    else if (const auto* pointer = dynamic_cast<const PointerInitData*>(&record))
        _tools->changePointerShowStatus(*pointer);
    else if (const auto* place = dynamic_cast<const PointerDrawData*>(&record))
        _tools->movePointer(*place);
    else
        _tools->restore(record);
}

void WhiteboardComponentModel::replacePage(const QString& path)
{
    const QString url = _statusManager->getIimagePath(path, _jpgMode);
    viewPort()->clearForPageWith(url);
    if (path.isEmpty())
        _slideManager->changeSlideObject(nullptr);
    _tools->changeBackGround(url);
}

void WhiteboardComponentModel::renewPicture()
{
    _tools->renewBackGround();
}

// A page replaces another

void WhiteboardComponentModel::setRestorable(bool isRestorable)
{
    if (std::exchange(_isRestorable, isRestorable) == isRestorable)
        return;
    if (isRestorable)
        viewPort()->clearSnapshot();
    else
        viewPort()->useSnapshot();
}

void WhiteboardComponentModel::didChangeImageLoadingStatus(const ImageLoadResultEvent& event)
{
    // Success and failure count alike, so a picture that can't be loaded doesn't hold back a board
    // that may be seen. The switch comes before the listeners hear of it.
    if (event.type() != ImageLoadResultEvent::WILL_LOAD)
        setRestorable(mayBeSeen());
    dispatchEvent(event.clone());
}

}  // namespace aulivo
