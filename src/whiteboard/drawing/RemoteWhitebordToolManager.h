#pragma once

#include <QHash>

#include "data/whiteboard/LineInitData.h"
#include "data/whiteboard/PointerDrawData.h"
#include "data/whiteboard/PointerInitData.h"
#include "data/whiteboard/ShapeDrawData.h"
#include "data/whiteboard/TextDrawData.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

class AbstractWhitebordTool;
class ImageLayer;
class Node;
class WhiteboardViewport;

/// Draws on a board what records tell, whoever their author is. Each author has a tool and a pointer.
/// Zoom and scroll go to the viewport itself.
class RemoteWhitebordToolManager : public EventSource {
public:
    explicit RemoteWhitebordToolManager(std::shared_ptr<WhiteboardViewport> viewport);
    ~RemoteWhitebordToolManager() override;

    // Each makes one thing that can be undone
    void restoreDraw(const WhiteboardEventData& record);  ///< LineInitData, then LineDrawData or LineDrawsData
    void restoreText(const TextDrawData& record);
    void restoreQuickShape(const ShapeDrawData& record);
    void restore(const WhiteboardEventData& record);    ///< a finished thing of whatever kind; passes over what is none
    void createCurrentLineView(const Value& drawData);  ///< all that was on a page, as a PageData has it

    // Pointers
    void changePointerShowStatus(const PointerInitData& record);
    void movePointer(const PointerDrawData& record);  ///< shows one that was never seen
    void clearAllPointers();
    std::function<std::shared_ptr<Node>()> pointerIconCreateFunction;  ///< for those made from now on

    /// Dispatches an ImageLoadResultEvent: DID_SUCCESS_LOAD when there is nothing to wait for, else WILL_LOAD and
    /// later how it went. A picture that only has to be unpacked is mostly soon there: WILL_LOAD waits a moment for it.
    virtual void changeBackGround(const QString& url);
    void renewBackGround();  ///< fetches anew now what isn't there and for which nothing comes

    // Nobody needs these yet
    void restoreShape(const ShapeDrawData& record);  ///< in steps: the first, with `initType`, has no size yet
    /// A highlight.
    void startBlink(double x, double y, double width, double height);
    void stopBlink();

protected:
    [[nodiscard]] const std::shared_ptr<WhiteboardViewport>& viewport() const { return _viewport; }

private:
    void take(const WhiteboardEventData& record, const std::shared_ptr<AbstractWhitebordTool>& tool);
    void continueLine(const WhiteboardEventData& record, const std::vector<QPointF>& points);

    [[nodiscard]] static QString authorOf(const WhiteboardEventData& record);
    [[nodiscard]] std::shared_ptr<AbstractWhitebordTool> toolOf(const WhiteboardEventData& record) const;
    [[nodiscard]] std::shared_ptr<Node> pointerOf(const WhiteboardEventData& record);

    std::shared_ptr<WhiteboardViewport> _viewport;
    QHash<QString, std::shared_ptr<AbstractWhitebordTool>> _tools;  // by author
    QHash<QString, std::shared_ptr<Node>> _pointers;
    std::shared_ptr<ImageLayer> _image;
};

}  // namespace aulivo
