#pragma once

#include "business/video/VideoComponentModel.h"
#include "net/video/LiveStreamObserverConst.h"

namespace aulivo {

class LiveCore;

/// The model behind a seat whose user comes and goes during a live seminar. It plays while that user is there, pauses
/// while the center server is silent, and makes its stream anew at refreshes and with each new relay connection.
/// The last thing that `initialize` of a final class does is to call `applyRemoteUserPresence`.
class LiveRemoteVideoComponentModel : public VideoComponentModel {
public:
    void destroy() override;
    void resetStream() override;

protected:
    void initialize() override;

    [[nodiscard]] virtual bool isPresentUser() const = 0;
    [[nodiscard]] virtual std::shared_ptr<UserData> targetUserData() const = 0;  ///< who is to be seen now, or none
    void applyRemoteUserPresence();  ///< plays, pauses or stops as things stand

    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    [[nodiscard]] virtual double bufferTime() const;  ///< seconds
    void applyBufferTime(double seconds);

    // What the user's modes and the room call for
    [[nodiscard]] virtual bool enableReceiveVideo() const;
    [[nodiscard]] virtual bool enableReceiveAudio() const;
    void applyReceiveVideo() override { setReceiveVideo(enableReceiveVideo()); }
    void applyReceiveAudio() override { setReceiveAudio(enableReceiveAudio()); }

    template <class Observer>
    [[nodiscard]] std::shared_ptr<Observer> makeObserver(const std::shared_ptr<PlayStream>& stream,
                                                         const QString& name) const
    {
        namespace Limits = LiveStreamObserverConst;
        return make<Observer>(stream, name, bufferTime(), Limits::delayTime(), Limits::DEFAULT_MAX_DELAY_TIME_NARROW,
                              Limits::timeoutTime());
    }

    // What happens in the seminar
    virtual void didRequestRefreshStreamsHandler();
    virtual void didChangePublishingHandler() { applyRemoteUserPresence(); }
    virtual void didChangeKeepAliveHandler() { applyRemoteUserPresence(); }
    virtual void willChangeRelayServer();
    virtual void didChangeRelayServer();

    [[nodiscard]] const std::shared_ptr<LiveCore>& core() const { return _core; }
    [[nodiscard]] static bool isPublishing();  ///< the presenter is on air

private:
    std::shared_ptr<LiveCore> _core;
};

}  // namespace aulivo
