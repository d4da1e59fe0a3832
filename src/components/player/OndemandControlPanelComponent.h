#pragma once

#include "components/player/PlayerBar.h"
#include "skins/SkinClassSet.h"

namespace aulivo {

class PlayerControllerComponentModel;
class PlayerControllerComponentModelEvent;
class Seekbar;

/// The controls of a recording: what plays and where in the scene, and everything to change that. On a narrow screen
/// the seek bar has a row of its own. Dispatches ControlPanelEvents.
class OndemandControlPanelComponent final : public PlayerBar {
public:
    [[nodiscard]] double speedPlayback() const;
    void setSpeedPlayback(double speed);

    [[nodiscard]] double barHeight() const override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    using Button = std::shared_ptr<PushButton>;

    void addButtons();
    void addTimes();
    void addSpeeds();
    Button addButton(const SkinClassSet& skin, double width, double height, const std::function<void()>& onClick);

    // What the model tells
    void didUpdateScene();
    void didUpdateTime(PlayerControllerComponentModelEvent& event);
    void showPlaying(bool isPlaying);

    void nextSpeed();
    void placeSpeed();
    [[nodiscard]] double timesWidth() const;
    [[nodiscard]] bool hasTwoRows() const;

    std::shared_ptr<PlayerControllerComponentModel> _model;
    Button _playButton;  // or "pause", while it seems to play
    bool _seemsToPlay = true;
    Button _playHeadButton;
    Button _chapterListButton;
    std::shared_ptr<Seekbar> _seekBar;
    bool _hasChosenTime = false;  // while the thumb is held
    std::shared_ptr<QZLabel> _currentTimeLabel;
    std::shared_ptr<QZLabel> _separateTimeLabel;
    std::shared_ptr<QZLabel> _totalTimeLabel;

    std::vector<double> _types;  // the speeds on offer
    std::size_t _currentType = 0;
    Button _speedButton;  // none for a single speed
};

}  // namespace aulivo
