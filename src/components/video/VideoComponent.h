#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class VideoDisplay;

/// A box that a running picture fills. Its ground is seen only without one: at some scales it would shine out at the
/// edge, as pictures end with a whole pixel of the screen.
class VideoComponent final : public QZContainer {
public:
    [[nodiscard]] const std::shared_ptr<VideoDisplay>& display() const { return _display; }
    void setVideoVisible(bool visible);  ///< only the ground is left

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void showGround();

    std::shared_ptr<VideoDisplay> _display;
};

}  // namespace aulivo
