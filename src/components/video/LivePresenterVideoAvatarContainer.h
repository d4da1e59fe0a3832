#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class HumanoidContainer;
class LiveVideoAvatarComponentModel;

/// What stands for the presenter without a picture, as the hosts have chosen it: a figure, or plain black.
class LivePresenterVideoAvatarContainer final : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void didChangeAvatar();

    std::shared_ptr<QZContainer> _box;
    std::shared_ptr<HumanoidContainer> _humanoidContainer;
    std::shared_ptr<LiveVideoAvatarComponentModel> _model;
};

}  // namespace aulivo
