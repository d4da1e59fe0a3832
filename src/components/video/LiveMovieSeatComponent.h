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

    [[nodiscard]] bool showsPerson() const override { return false; }
    [[nodiscard]] bool enableShowVideo() const override;
    void startLoadingStatus() override;
    void didReceiveVideoHandler() override;

private:
    void followMovie();
    void didPlayComplete();

    std::shared_ptr<QZContainer> _finished;
};

}  // namespace aulivo
