#pragma once

#include "ui/QZContainer.h"
#include "ui/QZSlider.h"

namespace aulivo {

class QZLabel;

/// A row with the microphone's volume, which its slider changes at once.
class MicVolumeComponent final : public QZContainer {
public:
    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<QZLabel> _label;
    std::shared_ptr<QZSlider> _slider;
};

}  // namespace aulivo
