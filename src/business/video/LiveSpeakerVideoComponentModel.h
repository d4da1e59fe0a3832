#pragma once

#include "business/video/LiveUserVideoComponentModel.h"

namespace aulivo {

/// The member of the audience who has the floor. A CDN carries all speakers under one name, one after another.
class LiveSpeakerVideoComponentModel final : public LiveUserVideoComponentModel {
public:
    [[nodiscard]] bool useLocalCameraAsVideoSource() const override;

protected:
    void initialize() override;

    [[nodiscard]] std::shared_ptr<UserData> targetUserData() const override;
    [[nodiscard]] QString streamNameOf(const UserData& user) const override;
    [[nodiscard]] double bufferTime() const override;

    [[nodiscard]] std::shared_ptr<LiveStreamObserver> createObserver(const std::shared_ptr<PlayStream>& stream,
                                                                     const QString& name) const override;
    void setObserver(const std::shared_ptr<LiveStreamObserver>& observer) override;
    void removeObservation(const std::shared_ptr<PlayStream>& stream) override;
    void startObservation() override;
    void stopObservation() override;

private:
    void didReadySpeaker(const UserListEvent& event);
};

}  // namespace aulivo
