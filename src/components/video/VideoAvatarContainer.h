#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class HumanoidContainer;
class VideoAvatarComponentModel;

/// What stands for the presenter without a picture, as the hosts have chosen it: a figure, or plain black.
class VideoAvatarContainer final : public QZContainer {
public:
    /// The model ends with it.
    explicit VideoAvatarContainer(std::shared_ptr<VideoAvatarComponentModel> model) : _model(std::move(model)) {}

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void didChangeAvatar();

    std::shared_ptr<QZContainer> _box;
    std::shared_ptr<HumanoidContainer> _humanoidContainer;
    std::shared_ptr<VideoAvatarComponentModel> _model;
};

}  // namespace aulivo
