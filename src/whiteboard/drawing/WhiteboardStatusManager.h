#pragma once

#include <QRgb>
#include <vector>

#include "data/whiteboard/ImageData.h"
#include "data/whiteboard/ShapeDrawData.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class WhiteboardThumbnailDrawObject;
class WhiteboardViewport;

/// What all parts of the whiteboard share: who we are on it, its pages, where their pictures are, the chosen tool, and
/// the board itself. Dispatches WhiteboardStatusManagerEvents. Lives as long as one seminar, recording or document.
class WhiteboardStatusManager final : public Singleton<WhiteboardStatusManager, EventSource> {
public:
    using Singleton::Singleton;

    void destroy() { forget(); }  ///< the next user gets a new one

    int id = 0;  ///< of this client on the whiteboard server

    // The board
    [[nodiscard]] const std::shared_ptr<WhiteboardViewport>& mainViewPort() const { return _mainViewPort; }
    void initMainViewPort();  ///< an empty one in its place

    // Following the presenter, or turning the pages just here
    enum SyncMode : int { WB_MODE_UNSYNC = 0, WB_MODE_SYNC = 1 };
    [[nodiscard]] bool isSync() const { return _syncMode == WB_MODE_SYNC; }
    [[nodiscard]] bool isUnsync() const { return !isSync(); }
    void setSyncMode(SyncMode mode);
    void changeSyncStatus() { setSyncMode(isSync() ? WB_MODE_UNSYNC : WB_MODE_SYNC); }

    // Pages
    [[nodiscard]] int currentPageIndex() const { return _currentPageIndex; }
    void setCurrentPageIndex(int index);
    [[nodiscard]] int totalPageLength() const { return _totalPageLength; }
    void setTotalPageLength(int length);
    std::vector<std::shared_ptr<WhiteboardThumbnailDrawObject>> thumbnailDatas;  ///< one a page

    // Pictures of pages. A stored path may be relative to the server; a slide a/b.swf also has a/b_mobile.jpg, its
    // still picture, and every picture a small one, a/b_s.jpg.
    QString storeServer;            ///< goes before relative paths
    bool enabledSmallImage = true;  ///< thumbnails use the small pictures
    [[nodiscard]] QString getIimagePath(const QString& path, bool forceJpgPath = false) const;  ///< forced: still
    [[nodiscard]] QString getThumbnailPath(const QString& path) const;
    [[nodiscard]] static QString getIimagePathFromThumbanilPath(const QString& path, bool existSwfPath = false);
    [[nodiscard]] static QString getOriginalIimagePathFromThumbanilPath(const QString& path, bool existSwfPath = false);

    // Pictures prepared for upload
    void pushPreuploadImageData(const ImageData& image) { _preuploadImages.push_back(image); }
    void requestInitData(const Value& files);
    [[nodiscard]] bool isAs3(const QString& url) const;  ///< a slide that brings its player along

    // Tools; sizes are 1 to 6. Screens offer none yet but TOOL_MODE_DRAG, in documents
    enum ToolMode : int {
        TOOL_MODE_NONE = 0,
        TOOL_MODE_PEN = 1,
        TOOL_MODE_FELT = 2,
        TOOL_MODE_TEXT = 3,
        TOOL_MODE_SHAPE = 4,
        TOOL_MODE_FINGER = 5,
        TOOL_MODE_DRAG = 6,
    };
    [[nodiscard]] int toolMode() const { return _toolMode; }
    void setToolMode(int mode);
    [[nodiscard]] QRgb penToolColor() const { return _penToolColor; }  ///< of the felt pen, too
    void setPenToolColor(QRgb color) { changeColor(_penToolColor, color); }
    [[nodiscard]] int penToolWeight() const { return _penToolWeight; }
    void setPenToolWeight(int weight) { changeSize(_penToolWeight, weight); }
    [[nodiscard]] double penToolAlpha() const { return _toolMode == TOOL_MODE_FELT ? 0.5 : 1; }
    [[nodiscard]] QRgb textToolColor() const { return _textToolColor; }
    void setTextToolColor(QRgb color) { changeColor(_textToolColor, color); }
    [[nodiscard]] int textToolSize() const { return _textToolSize; }
    void setTextToolSize(int size) { changeSize(_textToolSize, size); }
    [[nodiscard]] int textToolScaleSize() const;  ///< the size code that text records carry
    [[nodiscard]] QRgb shapeToolColor() const { return _shapeToolColor; }
    void setShapeToolColor(QRgb color) { changeColor(_shapeToolColor, color); }
    [[nodiscard]] int shapeMode() const { return _shapeMode; }  ///< a ShapeDrawData::Type
    void setShapeMode(int type);

    // The same for whichever tool is chosen, if it has such a thing
    void changeSelectToolColor(QRgb color);
    void changeSelectToolSize(int size);
    void changeSelectToolType(int type);

    // News from one part of the whiteboard to the others
    void dispathLocalToolEvent(const std::shared_ptr<WhiteboardEventData>& record);  ///< a WhiteboardLocalToolEvent
    void dispathRemoteScaleEvent(double scale, double zeroBaseScale);  ///< a WhiteboardRemoteScaleChangeEvent

protected:
    void initialize() override { initMainViewPort(); }

private:
    void tell(const QString& type, int value);
    void changeColor(QRgb& color, QRgb wanted);
    void changeSize(int& size, int wanted);
    [[nodiscard]] QString addressOf(const QString& path) const;

    std::shared_ptr<WhiteboardViewport> _mainViewPort;
    SyncMode _syncMode = WB_MODE_SYNC;
    int _currentPageIndex = 0;
    int _totalPageLength = 1;
    std::vector<ImageData> _preuploadImages;

    int _toolMode = TOOL_MODE_NONE;
    QRgb _penToolColor = 0;
    int _penToolWeight = 2;
    QRgb _textToolColor = 0;
    int _textToolSize = 2;
    QRgb _shapeToolColor = 0;
    int _shapeMode = ShapeDrawData::FILL_CIRCLE;
};

}  // namespace aulivo
