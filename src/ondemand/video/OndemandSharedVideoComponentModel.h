#pragma once

#include "ondemand/video/OndemandVideoComponentModel.h"

namespace aulivo {

/// Base for what everybody watched together in a recording: a desktop, a movie. There is nobody on these streams.
class OndemandSharedVideoComponentModel : public OndemandVideoComponentModel {
public:
    [[nodiscard]] QString streamName() const override;
    void play() override;
    [[nodiscard]] bool isStreamStart() const override { return shared() != nullptr; }

protected:
    using OndemandVideoComponentModel::OndemandVideoComponentModel;

    /// What is shared at the clock's time; none: nothing.
    [[nodiscard]] virtual std::shared_ptr<OndemandStreamEventData> shared() const = 0;
    virtual void tellWhetherShared() = 0;

    void didUpdateStream() override;
    void applyReceiveVideo() override { setReceiveVideo(true); }
};

}  // namespace aulivo
