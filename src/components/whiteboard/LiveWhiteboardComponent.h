#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class BoardFrame;
class LiveMovieSeatComponent;
class LiveSpeakerOperationComponent;
class LiveWhiteboardComponentModel;
class QZLabel;

/// The seminar's board, as large as it fits. While the seminar is not on air, a notice lies over it.
class LiveWhiteboardComponent final : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void addNotice();
    void showOnAir();

    // From the bottom up
    std::shared_ptr<LiveWhiteboardComponentModel> _model;
    std::shared_ptr<BoardFrame> _board;
    std::shared_ptr<LiveSpeakerOperationComponent> _speakerOperation;  // none where the audience never speaks
    std::shared_ptr<LiveMovieSeatComponent> _movie;
    std::shared_ptr<QZContainer> _notice;
    std::shared_ptr<QZLabel> _noticeText;
};

}  // namespace aulivo
