#pragma once

#include "runtime/kit/PushButton.h"
#include "ui/QZContainer.h"

namespace aulivo {

class LiveWhiteboardThumbnailComponentModel;
class PresentationWhiteboardComponentModel;
class WhiteboardStatusManager;

/// With these buttons over the board, the speaker turns its pages: for everybody, or just here.
class LiveSpeakerOperationComponent final : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void addButtons();
    void followBoard();
    void onAddSpeaker();
    void onRemoveSpeaker();
    void updateSyncButton();
    void updatePageButtons();
    void turnTo(int page) const;
    [[nodiscard]] int previousPage() const;  ///< -1: none
    [[nodiscard]] int nextPage() const;      ///< likewise

    std::shared_ptr<PresentationWhiteboardComponentModel> _operations;
    std::shared_ptr<LiveWhiteboardThumbnailComponentModel> _pages;
    std::shared_ptr<WhiteboardStatusManager> _statusManager;

    std::shared_ptr<PushButton> _sync;  // shows how the board is, and changes that
    std::shared_ptr<PushButton> _previous;
    std::shared_ptr<PushButton> _next;
};

}  // namespace aulivo
