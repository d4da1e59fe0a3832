#pragma once

#include "components/video/OndemandUserSeatComponent.h"

namespace aulivo {

/// The movie of a recording, over the whole board. There only while there is one.
class OndemandMovieSeatComponent final : public OndemandUserSeatComponent {
public:
    void layout() override;

protected:
    void initialize() override;
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override;
    void modelAddEventListener() override;

    [[nodiscard]] bool showsPerson() const override { return false; }
    [[nodiscard]] bool enableShowVideo() const override;

private:
    std::shared_ptr<QZContainer> _finished;
};

}  // namespace aulivo
