/*
 * Shows a stored page of the opened document on the whiteboard. changePage picks the page by its
 * index and hands image, slide state and tools to the base class in one call. Zooming and moving
 * by the user come back through onLocalTool, which applies them to the same board.
 */
#include "ondemand/whiteboard/DocumentWhiteboardComponentModel.h"

#include "data/settings/DocumentDefine.h"
#include "data/whiteboard/AnimationSwfStatusData.h"
#include "data/whiteboard/DragData.h"
#include "data/whiteboard/ScaleData.h"
#include "ondemand/document/DocumentData.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/WhiteboardLocalToolEvent.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"

namespace aulivo {

void DocumentWhiteboardComponentModel::initialize()
{
    StoredWhiteboardComponentModel::initialize();
    clear();
    statusManager()->addEventListener(WhiteboardLocalToolEvent::CHANGE,
                                      {this, &DocumentWhiteboardComponentModel::onLocalTool});
    statusManager()->storeServer = DocumentDefine::getInstance()->imageStoreServer();
    statusManager()->enabledSmallImage = false;
    slideManager()->enabledPlaySlide = false;
}

void DocumentWhiteboardComponentModel::changePage(int pageIndex)
{
    const auto document = DocumentData::getInstance();
    if (pageIndex < 0 || static_cast<std::size_t>(pageIndex) >= document->documentData.size())
        return;
    const auto& page = *document->documentData[pageIndex];
    // The slide's number is the third entry of status; 0 is used when the list is shorter.
    const AnimationSwfStatusData slide(false, page.status.size() > 2 ? page.status[2].toNumber() : 0);
    const bool hasImage = page.imageKind == WhiteboardThumbnailPageData::STILL_IMAGE ||
                          page.imageKind == WhiteboardThumbnailPageData::SLIDE;
    // Pages of other kinds get an empty path, but their tools are still shown.
    turnTo(hasImage ? page.imagePath : QString(), slide, page.tools);
}

void DocumentWhiteboardComponentModel::onLocalTool(WhiteboardLocalToolEvent& event)
{
    const auto& record = *event.value();
    // Other local tools are ignored, so the user can change the view but not the drawing.
    if (dynamic_cast<const ScaleData*>(&record) || dynamic_cast<const DragData*>(&record))
        restore(record);
}

}  // namespace aulivo
