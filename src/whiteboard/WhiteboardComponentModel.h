#pragma once

#include "data/ComponentModel.h"

namespace aulivo {

class ImageLoadResultEvent;
class Node;
class PresentationSlideManager;
class RemoteWhitebordToolManager;
class WhiteboardEventData;
class WhiteboardStatusManager;
class WhiteboardViewport;

/// What all boards share, wherever their pages come from: a page replaces the one before once its picture has come.
/// Passes on, as ImageLoadResultEvents, how that goes.
class WhiteboardComponentModel : public ComponentModel {
public:
    /// With `forceJpgMode` slides show their still pictures.
    explicit WhiteboardComponentModel(bool forceJpgMode = false) : _jpgMode(forceJpgMode) {}
    void destroy() override;  ///< ends the WhiteboardStatusManager and the PresentationSlideManager, too

    [[nodiscard]] std::shared_ptr<WhiteboardViewport> viewPort() const;  ///< none once it is destroyed
    /// Makes the pointers of others from now on.
    void setPointerIconCreateFunction(std::function<std::shared_ptr<Node>()> create);

    void clear(bool protectImage = false);  ///< all that is drawn; with the image go zoom and place
    void undo();

protected:
    void initialize() override;

    // None once it is destroyed
    [[nodiscard]] const std::shared_ptr<WhiteboardStatusManager>& statusManager() const { return _statusManager; }
    [[nodiscard]] const std::shared_ptr<PresentationSlideManager>& slideManager() const { return _slideManager; }
    [[nodiscard]] const std::shared_ptr<RemoteWhitebordToolManager>& tools() const { return _tools; }

    void restore(const WhiteboardEventData& record);  ///< whatever somebody has done to the page
    /// An empty page with this picture (of a slide the still one, if need be) takes the place of the one before. No
    /// path: no picture, and nothing to wait for.
    void replacePage(const QString& path);
    void renewPicture();  ///< if it isn't there: the network may have been away

    /// While it isn't, the board stays as it looks now, and what happens to it remains hidden.
    void setRestorable(bool isRestorable);
    [[nodiscard]] bool forceJpgMode() const { return _jpgMode; }
    [[nodiscard]] virtual bool mayBeSeen() const { return true; }  ///< what is on the board, once its picture has come

private:
    void didChangeImageLoadingStatus(const ImageLoadResultEvent& event);

    bool _jpgMode;
    bool _isRestorable = false;
    std::shared_ptr<WhiteboardStatusManager> _statusManager;
    std::shared_ptr<PresentationSlideManager> _slideManager;
    std::shared_ptr<RemoteWhitebordToolManager> _tools;
};

}  // namespace aulivo
