/*
 * Shows the board of a recording with the movie laid over it, both given the whole area. The model
 * feeds the board frame and is ended together with the movie in destroy().
 */
#include "components/whiteboard/OndemandWhiteboardComponent.h"

#include <cmath>

#include "components/whiteboard/BoardFrame.h"
#include "ondemand/whiteboard/OndemandWhiteboardComponentModel.h"

namespace aulivo {

void OndemandWhiteboardComponent::initialize()
{
    QZContainer::initialize();
    constexpr bool forceJpgMode = true;
    _model = make<OndemandWhiteboardComponentModel>(forceJpgMode);
    _board = make<BoardFrame>(_model);
    addChild(_board);
    _movie = make<OndemandMovieSeatComponent>();
    addChild(_movie);
}

void OndemandWhiteboardComponent::layout()
{
    QZContainer::layout();
    if (!_movie)
        return;
    _board->fitInto(width(), height());
    // fitInto() halves the free space and can leave a fraction, such as 100.5; this puts the frame
    // at 100. It has to follow fitInto(), which sets the position anew.
    _board->setPosition(std::floor(_board->x()), std::floor(_board->y()));
    _movie->setSize(width(), height());
}

void OndemandWhiteboardComponent::destroy()
{
    _model->destroy();
    _movie->destroy();
    removeAllChildren();
    QZContainer::destroy();
}

}  // namespace aulivo
