/*
 * Shows one page of a document on a board, together with a loading overlay and a layer for input.
 * Page changes go to the document model, whose load events switch the overlay on and off. Changes
 * of scale go to the presentation model, while the tool mode in the status manager records whether
 * the page is enlarged.
 */
#include "components/document/DocumentWhiteboardComponent.h"

#include "components/player/LoadingOverlay.h"
#include "components/whiteboard/BoardFrame.h"
#include "ondemand/whiteboard/DocumentWhiteboardComponentModel.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/input/PresentationWhiteboardComponentModel.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"

namespace aulivo {

void DocumentWhiteboardComponent::initialize()
{
    using Loading = ImageLoadResultEvent;
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    constexpr bool forceJpgMode = true;
    _model = make<DocumentWhiteboardComponentModel>(forceJpgMode);
    _presentationModel = make<PresentationWhiteboardComponentModel>();
    _statusManager = WhiteboardStatusManager::getInstance();
    _board = make<BoardFrame>(_model);
    addChild(_board);

    _loadingComponent = make<LoadingOverlay>();
    addChild(_loadingComponent);
    // Has to be in place before changePage(0) below, so that loading the first page is noticed
    // too. Success and failure both take the overlay away.
    _model->addEventListener(
        {Loading::WILL_LOAD, Loading::DID_SUCCESS_LOAD, Loading::DID_ERROR_LOAD},
        {this, [this](Event& event) { _loadingComponent->changeLogingStatus(event.type() == Loading::WILL_LOAD); }});

    _input = _presentationModel->presentationViewPort();
    _input->setMouseIcon(WhiteboardStatusManager::TOOL_MODE_DRAG, make<Node>());  // the finger is enough
    _inputPlace = make<Component>();
    _inputPlace->containment = Containment::Uncontained;
    _inputPlace->addChild(_input);
    addChild(_inputPlace);
    _model->changePage(0);
}

void DocumentWhiteboardComponent::destroy()
{
    // Listening ends first, so that nothing the models report while they are destroyed reaches a
    // component half taken apart.
    stopListening();
    _model->destroy();
    _presentationModel->destroy();
    _loadingComponent->destroy();
    _statusManager->destroy();
    removeAllChildren();
    QZContainer::destroy();
}

void DocumentWhiteboardComponent::changePageIndex(int index)
{
    _model->changePage(index);
    _input->clear();
}

void DocumentWhiteboardComponent::changeScaleMode()
{
    // There is no flag for the enlarged state; the drag mode stands for it and is read before it
    // is changed. From any other mode a call asks for 200 and 100 and sets drag, and the next asks
    // for 100 and 0 and sets none.
    const bool isEnlarged = _statusManager->toolMode() == WhiteboardStatusManager::TOOL_MODE_DRAG;
    if (isEnlarged)
        _presentationModel->requestChangeScale(100, 0);
    else
        _presentationModel->requestChangeScale(200, 100);
    _statusManager->setToolMode(isEnlarged ? WhiteboardStatusManager::TOOL_MODE_NONE
                                           : WhiteboardStatusManager::TOOL_MODE_DRAG);
}

void DocumentWhiteboardComponent::layout()
{
    QZContainer::layout();
    // _inputPlace is the last child made, so a layout during initialize ends here until all parts
    // exist.
    if (!_inputPlace)
        return;
    _board->fitInto(width(), height());
    _input->setWidth(width());
    _input->setHeight(height());
    // Needs the position that fitInto has just given the board. The place is moved and not _input,
    // whose own position is left alone.
    _inputPlace->setPosition(_board->x(), _board->y());
    _loadingComponent->setSize(width(), height());
}

}  // namespace aulivo
