#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class LiveMovieSeatComponent;
class LiveSpeakerOperationComponent;
class LiveWhiteboardComponentModel;
class WhiteboardViewport;

/// The seminar's board, as large as it fits. While the seminar is not on air, a notice lies over it.
class LiveWhiteboardComponent final : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void addBoard();
    void addNotice();
    void showOnAir();

    // From the bottom up
    std::shared_ptr<LiveWhiteboardComponentModel> _model;
    std::shared_ptr<Component> _boardPlace;  // what is drawn on the board concerns no layout
    std::shared_ptr<WhiteboardViewport> _board;
    std::shared_ptr<LiveSpeakerOperationComponent> _speakerOperation;  // none where the audience never speaks
    std::shared_ptr<LiveMovieSeatComponent> _movie;
    std::shared_ptr<QZContainer> _notice;
};

}  // namespace aulivo
