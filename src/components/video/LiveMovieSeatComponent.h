#pragma once

#include "components/video/LiveUserSeatComponent.h"

namespace aulivo {

/// The movie that the hosts play, over the whole board. There only while there is one.
class LiveMovieSeatComponent final : public LiveUserSeatComponent {
public:
    void layout() override;

protected:
    void initialize() override;
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override;
    void modelAddEventListener() override;

    [[nodiscard]] bool enableShowVideo() const override;
    [[nodiscard]] bool isShowVideoDisablePanel() const override { return false; }
    [[nodiscard]] QString name() const override { return {}; }
    void startLoadingStatus() override;
    void didReceiveVideoHandler() override;

private:
    void followMovie();
    void didPlayComplete();

    std::shared_ptr<QZContainer> _finished;
};

}  // namespace aulivo
