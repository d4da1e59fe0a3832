#pragma once

#include "data/ComponentModel.h"
#include "ondemand/player/PlayerControllerComponentModelEvent.h"

namespace aulivo {

class OndemandTimelineManager;
class OndemandTimelineManagerEvent;

/// The scene that is being played.
struct ControllerSceneData {
    QString name;
    int timeMsec = 0;  ///< its length
    int sceneIndex = 0;
};

/// What the controls of a recording show, and what they can do to its clock. Dispatches
/// PlayerControllerComponentModelEvents.
class PlayerControllerComponentModel final : public ComponentModel {
public:
    [[nodiscard]] QString getOndemandTitle() const;  ///< empty before the login
    [[nodiscard]] const std::optional<ControllerSceneData>& getCurrentSceneData() const { return _scene; }
    [[nodiscard]] int totalOndemandMsecTime() const;  ///< of all scenes

    [[nodiscard]] bool isPlaying() const;
    void requestPlay();
    void requestPause();
    void requestSeek(int timeMs);  ///< within the scene

    [[nodiscard]] double speedPlayback() const;  ///< 2: twice as fast
    void setSpeedPlayback(double speed);

protected:
    void initialize() override;

private:
    void updateName();
    void updateScene();
    void didStart(OndemandTimelineManagerEvent& event);
    void didPause(OndemandTimelineManagerEvent& event);
    void didSeek(OndemandTimelineManagerEvent& event);
    void updateTime(OndemandTimelineManagerEvent& event);
    void tell(const QString& type, const Value& value = {});

    std::shared_ptr<OndemandTimelineManager> _clock;
    std::optional<ControllerSceneData> _scene;  // none before playback has begun
};

}  // namespace aulivo
