#pragma once

#include <map>

#include "runtime/value/Value.h"
#include "service/Refusal.h"
#include "service/rtmp/LiveStream.h"
#include "service/rtmp/Recording.h"
#include "service/rtmp/RecordingCustoms.h"
#include "service/rtmp/SharedRecord.h"

namespace aulivo::service {

class RtmpPeer;

/// What a server offers at one address: who may connect, what clients may call, streams and shared objects.
class RtmpApplication {
public:
    using Arguments = std::vector<Value>;
    using Method = std::function<Value(RtmpPeer& client, const Arguments& arguments)>;

    std::function<void(RtmpPeer&)> admit;  ///< may throw a Refusal: what the client gets to see of its rejection
    std::function<void(RtmpPeer&)> onConnected;
    std::function<void(RtmpPeer&)> onDisconnected;
    /// Hears each command before it is carried out, also those for streams, and "use" for each shared object that is
    /// joined: the place to disturb a single step.
    /// A Refusal takes the place of the answer.
    std::function<void(RtmpPeer&, const QString& command)> onCommand;

    QString software;  ///< as it introduces itself

    /// What clients may call. A Refusal becomes the error's record.
    void setMethod(const QString& name, Method method) { _methods[name] = std::move(method); }
    [[nodiscard]] Method method(const QString& name) const;  ///< empty when there is none

    [[nodiscard]] LiveStream& stream(const QString& name);                ///< made when first named
    void takeStreamsFrom(RtmpApplication& origin) { _origin = &origin; }  ///< as a relay does, all of them
    /// Whether a live stream flows to a client; while it doesn't, the client waits in silence. None: all do.
    std::function<bool(const RtmpPeer& client, const QString& stream)> carries;
    [[nodiscard]] SharedRecord& sharedObject(const QString& name);  ///< likewise
    bool clearsSharedObjectsFirst = false;                          ///< their content has a message of its own
    void setRecording(const QString& name, const QString& flvFile);
    RecordingCustoms recordingCustoms;
    bool repeatsRecordings = false;  ///< they play again and again, as one without end
    [[nodiscard]] std::shared_ptr<const Recording> recording(const QString& name) const;  ///< none when there is none

    /// All clients since the start, also those that have gone; those now connected when the server keeps no history.
    [[nodiscard]] const std::vector<std::shared_ptr<RtmpPeer>>& clients() const { return _clients; }
    [[nodiscard]] int connectedClients() const;  ///< those of them that are still there
    /// The arguments of every call of that name, whoever made it.
    [[nodiscard]] std::vector<Arguments> calls(const QString& method) const;
    void callAll(const QString& method, const Arguments& arguments = {});

    // For the clients' connections
    void enter(const std::shared_ptr<RtmpPeer>& client);
    void leave(RtmpPeer& client);

private:
    std::map<QString, Method> _methods;
    std::map<QString, LiveStream> _streams;
    RtmpApplication* _origin = nullptr;
    std::map<QString, SharedRecord> _sharedObjects;
    std::map<QString, std::shared_ptr<const Recording>> _recordings;
    std::vector<std::shared_ptr<RtmpPeer>> _clients;
};

}  // namespace aulivo::service
