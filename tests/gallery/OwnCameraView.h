#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class ButtonRow;
class QZLabel;
class Seekbar;
class VideoDisplay;

/// The own camera and microphone, as they are published while the member speaks, and what can be chosen of them.
class OwnCameraView final : public QZContainer {
protected:
    void initialize() override;
    void layout() override;

private:
    void showDevices();

    std::shared_ptr<ButtonRow> _buttons;
    std::shared_ptr<VideoDisplay> _display;
    std::shared_ptr<Seekbar> _gain;
    std::shared_ptr<QZLabel> _devices;
};

}  // namespace aulivo
