#pragma once

#include "components/player/ChoiceRow.h"

namespace aulivo {

/// Video off, or in which resolution. While that is left to the line, the button tells the one that plays. Dispatches
/// AdaptiveBitrateSelectEvents.
class OndemandAbrControllerComponent final : public ChoiceRow {
public:
    /// What there is to choose from; with a fixed resolution, or without a CDN, just on and off.
    void setResolution(const std::vector<double>& resolutions, double fixedResolution, bool useCDN);

    void setPlayingResolution(int height);
    [[nodiscard]] int selectedResolution() const { return std::max(0, selectedKey()); }  ///< 0: none was chosen

protected:
    void didChoose(int key) override;

private:
    void showPlayingResolution();

    std::shared_ptr<CheckBox> _autoButton;  // none when there is nothing to choose from
    int _playingResolution = 0;
};

}  // namespace aulivo
