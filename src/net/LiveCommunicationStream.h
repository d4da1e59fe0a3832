#pragma once

#include "net/ICommunicationStreamListener.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// The stream on which a server broadcasts messages to everybody in the seminar. There is one for the center and one
/// for the whiteboard. Passes on the StatusEvents of the stream underneath.
class LiveCommunicationStream final : public EventSource {
    struct Key {};

public:
    LiveCommunicationStream(Key, std::uint32_t type, QString name) : _type(type), _name(std::move(name)) {}

    /// The connection's stream; made and played at once if there is none yet. Throws Error if it has no name then.
    static std::shared_ptr<LiveCommunicationStream> getCommunicationStream(std::uint32_t type,
                                                                           const QString& name = {});
    static void disposeStream(std::uint32_t type);  ///< together with its client
    static void emptyStreams();                     ///< their clients stay as they are

    [[nodiscard]] const std::shared_ptr<ICommunicationStreamListener>& client() const { return _client; }
    void setClient(std::shared_ptr<ICommunicationStreamListener> client) { _client = std::move(client); }
    [[nodiscard]] std::uint32_t type() const { return _type; }         ///< the connection's id, see ConnectionType
    [[nodiscard]] std::optional<StreamStatistics> streamInfo() const;  ///< none while it isn't connected

    void renewStream();  ///< nobody calls it yet
    void destory();

protected:
    void initialize() override;

private:
    void play();
    Value onMulticast(const std::vector<Value>& arguments);
    void ping();
    void statusReceived(StatusEvent& event);

    std::uint32_t _type;
    QString _name;
    std::shared_ptr<PlayStream> _stream;  // none if the server was not connected
    std::shared_ptr<ICommunicationStreamListener> _client;
    std::shared_ptr<Timer> _pingTimer = make<Timer>(0);
};

}  // namespace aulivo
