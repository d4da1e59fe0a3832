#pragma once

#include "core/Notification.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class MediaStream;

/// Makes the live streams, each on the connection where it belongs, and closes what is left of them when the seminar is
/// being left. Streams for playing get the live buffer times.
class LiveStreamManager final : public Singleton<LiveStreamManager, EventSource> {
public:
    /// No stream was made for want of a connection. The payload is the connection's id.
    static inline const QString DID_ERROR_CREATION_WHILE_DISCONNECT = QStringLiteral("didErrorCreationWhileDisconnect");

    using Singleton::Singleton;

    // None while that connection is down
    std::shared_ptr<PlayStream> createDownStream(bool movie = false, bool needAdjustedBuffer = true);
    /// Of the presenter's encoder, in several bitrates: an IDynamicStream. The audience starts with that entry of the
    /// playlist, or the highest one, and follows the network; hosts stay with the lowest.
    std::shared_ptr<PlayStream> createDynamicDownStream(std::optional<std::uint32_t> index = {});
    std::shared_ptr<PublishStream> createUpStream();
    std::shared_ptr<PlayStream> createStreamByConnectionType(std::uint32_t type);

    // The server that sends people and desktops: hosts and who has the floor get them without a detour
    [[nodiscard]] static std::uint32_t connectionForWatching();  ///< a ConnectionType
    [[nodiscard]] static bool watchesOverCdn();                  ///< which has names of its own for them
    /// Nothing comes over the streaming server's connection, although it stands: the relay has to do.
    void setStreamingHangs(bool hangs);
    static inline const QString DID_CHANGE_STREAMING_HANGS = QStringLiteral("didChangeStreamingHangs");

    /// Since anything came for the streams on a connection; 0 while none awaits anything. To be asked once a second.
    [[nodiscard]] static double secondsOfSilence(std::uint32_t type);
    [[nodiscard]] static bool isStillPlayed(std::uint32_t type);  ///< what came for them, also in a silence

    void close(const std::shared_ptr<MediaStream>& stream);  ///< also one that it has not made, as of a recording
    /// None for a stream that was closed; nobody asks yet.
    [[nodiscard]] std::shared_ptr<LiveServerConnectionManager> getServerConnectionByNetStream(
        const std::shared_ptr<MediaStream>& stream) const;

    /// Who only watches hears late what a bad line brings late, and misses nothing; who talks with others hears them
    /// now.
    static void setBufferTime(PlayStream& stream, double seconds);
    /// The user has `additionalBufferTime`: that is played on until another bitrate comes.
    [[nodiscard]] static bool hasReserve();

    // Seconds
    [[nodiscard]] static double liveBufferTime();
    [[nodiscard]] static double liveAudienceDefaultBufferTime();
    [[nodiscard]] static double liveAdjustedBufferTime();  ///< longer for those who only watch

protected:
    void initialize() override;

private:
    struct StreamObject {
        std::shared_ptr<MediaStream> netStream;
        std::shared_ptr<LiveServerConnectionManager> server;
    };

    template <class Factory>
    std::invoke_result_t<Factory, ConnectionProxy&> create(std::uint32_t type, Factory factory);
    void statusReceived(StatusEvent& event);
    void onWillDisconnectSeminar();

    std::vector<StreamObject> _streams;
    bool _streamingHangs = false;
    std::map<std::uint32_t, double> _servedAtMs;  // by connections: the last time that nothing was missing there
};

}  // namespace aulivo
