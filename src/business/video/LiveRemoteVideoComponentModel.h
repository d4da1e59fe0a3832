#pragma once

#include "business/video/VideoComponentModel.h"
#include "net/video/LiveStreamObserverConst.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class LiveCore;

/// The model behind a seat whose user comes and goes during a live seminar. What it plays follows from the state of the
/// room alone: `wantedSource` says it, and `follow` brings the stream there, whatever has happened. It pauses while the
/// center server is silent, and makes its stream anew at refreshes and with each new relay connection. What plays for
/// the same source is heard and seen until the new stream has something to play, too. The last thing that `initialize`
/// of a final class does is to call `follow`.
class LiveRemoteVideoComponentModel : public VideoComponentModel {
public:
    void resetStream() override;
    [[nodiscard]] QString streamName() const override;
    /// The seat shows the own camera directly: nothing plays for it.
    [[nodiscard]] virtual bool useLocalCameraAsVideoSource() const { return false; }

protected:
    void initialize() override;

    // Who is to be seen now
    [[nodiscard]] virtual std::shared_ptr<UserData> targetUserData() const = 0;  ///< or none
    [[nodiscard]] bool isPresentUser() const { return targetUserData() != nullptr; }

    // What plays for them
    struct Source {
        std::uint32_t connection;  ///< a ConnectionType
        QString name;
        int bitrates;       ///< of an encoder; 0: there is but one stream
        double bufferTime;  ///< seconds
        bool operator==(const Source& other) const = default;
    };
    [[nodiscard]] std::optional<Source> wantedSource() const;  ///< none: nothing
    [[nodiscard]] Source sourceOf(const UserData& user) const;
    [[nodiscard]] virtual QString streamNameOf(const UserData& user) const = 0;  ///< on the connection for watching
    [[nodiscard]] virtual double bufferTime() const;                             ///< seconds
    void follow();
    [[nodiscard]] QString nameOf(const std::shared_ptr<PlayStream>& stream) const;  ///< one for the present user
    void setSource(const std::optional<Source>& source) { _source = source; }  ///< of the stream that plays from now on

    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    void closeNetStream() override;
    void applyBufferTime(double seconds);
    void tellOfReadyStream();  ///< the one that is seen from now on has begun before

    // What the user's modes and the room call for
    [[nodiscard]] virtual bool enableReceiveVideo() const;
    [[nodiscard]] virtual bool enableReceiveAudio() const;
    void applyReceiveVideo() override { setReceiveVideo(enableReceiveVideo()); }
    void applyReceiveAudio() override { setReceiveAudio(enableReceiveAudio()); }
    void changeReceiveVideoStatus(bool isChageByUser) override;
    [[nodiscard]] std::shared_ptr<PlayStream> receiver() const override { return _successor ? _successor : ns(); }

    template <class Observer>
    [[nodiscard]] std::shared_ptr<Observer> makeObserver(const std::shared_ptr<PlayStream>& stream,
                                                         const QString& name) const
    {
        namespace Limits = LiveStreamObserverConst;
        return make<Observer>(stream, name, bufferTime(), Limits::delayTime(), Limits::DEFAULT_MAX_DELAY_TIME_NARROW,
                              Limits::timeoutTime());
    }

    // What happens in the seminar
    virtual void didChangePublishingHandler() { follow(); }
    virtual void willChangeRelayServer();
    virtual void didChangeRelayServer();

    [[nodiscard]] const std::shared_ptr<LiveCore>& core() const { return _core; }
    [[nodiscard]] static bool isPublishing();  ///< the presenter is on air

private:
    void followRoom();
    void followConnections();
    void refresh();
    [[nodiscard]] bool isPlayedByRelay() const;

    // While the stream is made anew
    [[nodiscard]] bool isWorthKeeping() const;
    [[nodiscard]] bool prepareSuccessor();
    void successorToldStatus(const StatusEvent& event);
    void successorShowedPicture();
    void goOverWhenReady();
    void leaveOutWhatWasHeard(PlayStream& next) const;
    void leaveBusyLine();
    void dropSuccessor();
    void beginAnew();

    std::shared_ptr<LiveCore> _core;
    std::optional<Source> _source;           // of the stream that plays
    std::shared_ptr<PlayStream> _successor;  // of the same source, silent until it takes over; mostly none
    int _successorPictures = 0;
    std::shared_ptr<Timer> _sharesLine = make<Timer>(1000);  // runs while the old one is sent beside it
};

}  // namespace aulivo
