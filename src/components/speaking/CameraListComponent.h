/*
 * Declares a list of two buttons whose choice is one boolean, true for the back camera, given at
 * construction and changed by taps or by setIsSelectedBackCam().
 */
#pragma once

#include "runtime/kit/CheckBox.h"
#include "skins/SkinClassSet.h"
#include "ui/QZContainer.h"

namespace aulivo {

/// The choice between front and back camera. Dispatches "change".
class CameraListComponent final : public QZContainer {
public:
    static inline const QString change = QStringLiteral("change");

    explicit CameraListComponent(bool initIsSelectedBackCam) : _isSelectedBackCam(initIsSelectedBackCam) {}

    [[nodiscard]] bool isSelectedBackCam() const { return _isSelectedBackCam; }
    // Dispatches "change" only if the choice differs. The buttons must have been made by
    // initialize(), since a new choice is shown on them at once.
    void setIsSelectedBackCam(bool isBack);
    void setLocked(bool locked);  ///< whoever speaks keeps the camera

    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<CheckBox> addButton(const SkinClassSet& skin, bool isBack);
    void showChoice();

    bool _isSelectedBackCam;
    std::shared_ptr<CheckBox> _frontButton;
    std::shared_ptr<CheckBox> _backButton;
    std::shared_ptr<SkinnableComponent> _lock;
};

}  // namespace aulivo
