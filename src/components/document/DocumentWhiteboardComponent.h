#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class BoardFrame;
class DocumentWhiteboardComponentModel;
class LoadingOverlay;
class PresentationWhiteboardComponentModel;
class PresentationWhiteboardViewPort;
class WhiteboardStatusManager;

/// One page of a document, as large as it fits. Enlarged, it can be moved.
class DocumentWhiteboardComponent final : public QZContainer {
public:
    void changePageIndex(int index);  ///< at its whole size
    void changeScaleMode();           ///< enlarged, or whole again

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<DocumentWhiteboardComponentModel> _model;
    std::shared_ptr<PresentationWhiteboardComponentModel> _presentationModel;
    std::shared_ptr<WhiteboardStatusManager> _statusManager;
    std::shared_ptr<BoardFrame> _board;
    std::shared_ptr<LoadingOverlay> _loadingComponent;
    std::shared_ptr<Component> _inputPlace;  // what is moved there concerns no layout
    std::shared_ptr<PresentationWhiteboardViewPort> _input;
};

}  // namespace aulivo
