/*
 * Puts a stored page on the board in one go: the slide's state first, then the picture, then the
 * saved drawings in the order of their list.
 */
#include "ondemand/whiteboard/StoredWhiteboardComponentModel.h"

#include "data/whiteboard/AnimationSwfStatusData.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"

namespace aulivo {

void StoredWhiteboardComponentModel::turnTo(const QString& image, const AnimationSwfStatusData& slide,
                                            const std::vector<std::shared_ptr<WhiteboardEventData>>& drawings)
{
    setRestorable(false);
    slideManager()->setAnimationStatus(slide.isPlayingAnimation, slide.animationPosition);
    replacePage(image);
    for (const auto& drawing : drawings) {
        // A null entry is skipped, and the drawings after it still come.
        if (drawing)
            tools()->restore(*drawing);
    }
}

}  // namespace aulivo
