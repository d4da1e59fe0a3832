#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class LiveRoomWindows;
class LiveSettingsPanelComponent;
class LiveWhiteboardComponent;

/// The board, and over it everything that a live room offers in all its layouts.
class LiveRoomView final : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<LiveWhiteboardComponent> _board;
    std::shared_ptr<LiveSettingsPanelComponent> _panel;
    std::shared_ptr<LiveRoomWindows> _windows;
};

}  // namespace aulivo
