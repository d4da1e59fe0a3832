#pragma once

#include "business/video/LiveRemoteVideoComponentModel.h"

namespace aulivo {

class LiveStreamObserver;
class UserListEvent;

/// What the seats of presenter and speaker have in common. Who is next there is known a little ahead: their stream is
/// made ready then, plays silently, and takes over without a gap when the change comes. Nothing plays for the own user,
/// whose camera the seat shows directly.
class LiveUserVideoComponentModel : public LiveRemoteVideoComponentModel {
    using User = std::shared_ptr<UserData>;
    using Stream = std::shared_ptr<PlayStream>;

public:
    void destroy() override;
    void resetStream() override;  ///< goes over to the ready stream if that is playing for the present user
    [[nodiscard]] bool isUserAwaited() const override;

    void playAsReady();
    void stopAsReady();  ///< closes the ready stream unless it is the one that is seen

protected:
    bool prepareReadyStream(const User& user);  ///< in place of any other; false when there can't be one
    void keepStreamAsReady();                   ///< the one that plays will carry the next user, too
    [[nodiscard]] bool hasReadyStream() const { return _ready.stream != nullptr; }
    [[nodiscard]] virtual Stream createNetStreamForReady(const UserData& /*user*/) { return createNetStream(); }

    // The seat's user changes
    virtual void willUpdateRemoteUserHandler(const UserListEvent& event);
    void didAddRemoteUserHandler();
    void didRemoveRemoteUserHandler();
    void didChangeVideoOffHandler() override;
    void changedVideoOffHandler();  ///< now those see it, too, who see everything later

    void netStatusHandler(StatusEvent& event) override;
    void willChangeRelayServer() override;
    void didChangeRelayServer() override;

    [[nodiscard]] bool enableReceiveVideo() const override;
    [[nodiscard]] bool enableReceiveAudioData() const override;

    void addObservation(const Stream& stream) override;
    [[nodiscard]] virtual std::shared_ptr<LiveStreamObserver> createObserver(const Stream& stream,
                                                                             const QString& name) const = 0;
    virtual void setObserver(const std::shared_ptr<LiveStreamObserver>& observer) = 0;

private:
    [[nodiscard]] bool isReadyStreamPlayed() const { return hasReadyStream() && _ready.stream == ns(); }
    [[nodiscard]] bool canUseReadyStream() const;
    void useReadyStream();
    [[nodiscard]] QString readyStreamName() const;

    struct Ready {
        Stream stream;
        User user;  // none for a stream that is kept
        std::optional<Source> source;
        std::shared_ptr<LiveStreamObserver> observer;
        bool isStarted = false;
    };
    Ready _ready;
};

}  // namespace aulivo
