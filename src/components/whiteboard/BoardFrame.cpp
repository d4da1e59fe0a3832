/*
 * Takes the viewport out of a whiteboard model, shows it with a shadow and centres its work area
 * in a given space. The constructor also gives the model the function that makes its pointers. The
 * owner calls fitInto() whenever the space changes.
 */
#include "components/whiteboard/BoardFrame.h"

#include "skins/SkinConst.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"
#include "whiteboard/WhiteboardComponentModel.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo {
namespace {

/// A dot whose middle is the place.
std::shared_ptr<Node> makePointer()
{
    auto pointer = SkinConst::FingerToolOthersSkin().upClass.create();
    const double scale = QZMobileUtil::getOptimizeScale();
    pointer->setWidth(pointer->width() * scale);
    pointer->setHeight(pointer->height() * scale);
    // Comes after the scaling, as it needs the final size: a dot 20 wide gets x -10, which puts
    // its middle on the parent's origin.
    pointer->setPosition(-pointer->width() / 2, -pointer->height() / 2);
    return pointer;
}

}  // namespace

BoardFrame::BoardFrame(const std::shared_ptr<WhiteboardComponentModel>& model) : _board(model->viewPort())
{
    model->setPointerIconCreateFunction(makePointer);
}

void BoardFrame::initialize()
{
    Component::initialize();
    containment = Containment::Uncontained;
    _board->setFilters({parts::shadow()});
    addChild(_board);
}

void BoardFrame::fitInto(double width, double height)
{
    _board->setWidth(width);
    _board->setHeight(height);
    // Moves the frame itself, not the board in it, by half of what the scaled work area leaves
    // free: 600 in a width of 800 gives x 100. The scale is read after the board has its new size.
    setPosition((width - WhiteboardViewport::DEFAULT_WORKAREA_WIDTH * _board->fitScale()) / 2,
                (height - WhiteboardViewport::DEFAULT_WORKAREA_HEIGHT * _board->fitScale()) / 2);
}

}  // namespace aulivo
