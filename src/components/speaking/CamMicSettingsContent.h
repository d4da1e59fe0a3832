/*
 * Declares the popup for camera and microphone, whose controls come into being only after the
 * request for permission has completed.
 */
#pragma once

#include "app/AulivoContent.h"
#include "components/OnlyPopup.h"

namespace aulivo {

class CamMicToggleComponent;
class CameraListComponent;
class MicVolumeComponent;
class SelfVideoComponent;

/// How the own user is seen and heard when speaking. Each control works at once.
class CamMicSettingsContent final : public OnlyPopup<CamMicSettingsContent, AulivoContent> {
public:
    CamMicSettingsContent();

    void layout() override;
    void destroy() override;

protected:
    void createChildrens() override;
    [[nodiscard]] SkinClassSet rightButtonSkinClass() const override;
    void onClickRightButton() override { close(); }

private:
    // Runs on completion of the request and makes the camera part before the microphone part,
    // whose toggle marks the rows as ready.
    void addRows();
    void addCamera();
    void addMicrophone();
    std::shared_ptr<Component> addLine();
    void changeCamera();
    void changeVideoOff();
    void followRole();

    // This and the members below stay null until addRows(), so whatever may run earlier has to
    // check first.
    std::shared_ptr<QZContainer> _rows;
    std::shared_ptr<SelfVideoComponent> _selfVideo;
    std::shared_ptr<CameraListComponent> _camList;
    std::shared_ptr<Component> _camLine;
    std::shared_ptr<CamMicToggleComponent> _videoOff;
    std::shared_ptr<MicVolumeComponent> _volumeSlider;
    std::shared_ptr<Component> _micLine;
    std::shared_ptr<CamMicToggleComponent> _echocanToggle;
};

}  // namespace aulivo
