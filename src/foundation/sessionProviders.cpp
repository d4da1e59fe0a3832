/*
 * Answers the questions that LiveSession, LogServers and LogUser put, by passing them on to the
 * singletons and connection managers that hold the state. provideLiveSession() makes one object of
 * each class the current one and tells the dispatcher where to ask for the delays of the streams.
 * Just PresentSession keeps anything itself: weak references to the core and to the listener for
 * the relay's calls, which it replaces before each connection to the relay.
 */
#include "foundation/sessionProviders.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "clientAnalyzer/logs/LogServers.h"
#include "clientAnalyzer/logs/LogUser.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveNetConnectionEventListener.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "net/LiveCommunicationStream.h"
#include "net/LiveSession.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/relay/LiveRelayConnectionManager.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

using Manager = LiveServerConnectionManager;

class PresentSession final : public LiveSession {
public:
    explicit PresentSession(const std::shared_ptr<LiveCore>& core) : _core(core) {}

    // Like the getters below, this asks the singleton at each call, so the session has no copy
    // that could become outdated.
    [[nodiscard]] std::shared_ptr<UserData> myUser() const override { return MyUserData::getInstance(); }
    [[nodiscard]] bool logined() const override { return LiveRoomDataManager::getInstance()->logined(); }
    [[nodiscard]] bool publishing() const override { return LiveRoomDataManager::getInstance()->publishing(); }
    [[nodiscard]] int presentersMultiBitrateLength() const override
    {
        return MyUserData::getInstance()->presentersMultiBitrateLength();
    }
    [[nodiscard]] std::shared_ptr<LiveCdnTroubleInfo> edgeInfo() const override
    {
        return LiveRoomDataManager::getInstance()->edgeInfo();
    }

    [[nodiscard]] QStringList ownEdgeBlackList() const override
    {
        return LiveStreamObserverManager::ownEdgeBlackList();
    }

    void startRefreshStreams() override
    {
        // Does nothing once the core is gone.
        if (const auto core = _core.lock())
            core->startRefreshStreams();
    }

    /// The relay may have got a new proxy since the last time.
    void relayWillConnect() override
    {
        const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
        // The lock keeps the old listener alive when the dispatcher lets go of it, so that
        // destroy() can still take its handlers off the connection manager. Left in place, it
        // could report a call of the relay a second time beside the new listener.
        if (const auto previous = _relayCalls.lock()) {
            dispatcher->removeNetConnectionEventListener(previous);
            previous->destroy();
        }
        const auto calls = make<LiveNetConnectionEventListener>(Manager::relay());
        // From here on the dispatcher is what keeps the listener alive, as the member below is
        // just a weak reference.
        dispatcher->addNetConnectionEventListener(calls);
        _relayCalls = calls;
    }

    void submit(const QString& line, const Value& detail) override { ClientEventLogger::submit(line, detail); }
    void sendRelayServerLog(std::uint32_t cdnType) override { ClientEventLogger::sendRelayServerLog(cdnType); }

private:
    // Weak, so that the current session doesn't prolong the life of the core.
    std::weak_ptr<LiveCore> _core;
    // Becomes empty when the dispatcher has let go of the listener, for instance in
    // allRemoveEventListener(). relayWillConnect() then has nothing to clear away.
    std::weak_ptr<LiveNetConnectionEventListener> _relayCalls;
};

/// Without streams there is nothing to wait for.
LiveRemoteEventDispatcher::StreamDelays streamDelays()
{
    // The empty result stands for a delay of 0 for both streams.
    if (!Singletons::exists<LiveStreamObserverManager>())
        return {};
    const auto streams = LiveStreamObserverManager::getInstance();
    return {.presenter = static_cast<double>(streams->presenterStreamSuspendTimeMsec()),
            .speaker = static_cast<double>(streams->speakerStreamSuspentTimeMsec())};
}

class LiveServers final : public LogServers {
public:
    [[nodiscard]] bool isConnectedCenterServer() const override { return Manager::center()->isConnected(); }
    void callingCenterServer(const QString& method, const std::vector<Value>& arguments) override
    {
        tellCenter(method, arguments);
    }

    [[nodiscard]] std::shared_ptr<EventSource> centerServer() const override { return Manager::center(); }
    [[nodiscard]] std::optional<double> communicationBytes(std::uint32_t connectionId) const override
    {
        // There are three outcomes: no value when there is no stream for the connection, 0 when
        // the stream has no statistics, and otherwise its bytes. A caller can thus tell a missing
        // stream from one that has carried nothing.
        try {
            const auto statistics = LiveCommunicationStream::getCommunicationStream(connectionId)->streamInfo();
            return statistics ? statistics->dataBytes : 0;
        } catch (const Error&) {
            return std::nullopt;  // there is none
        }
    }

    [[nodiscard]] QString edgeIp() const override { return LiveRelayConnectionManager::getEdgeIP(); }
    [[nodiscard]] std::uint32_t cdnType() const override { return LiveRelayConfiguration::getInstance()->cdnType(); }
    [[nodiscard]] QString relayIdentifiedIp() const override { return relay() ? relay()->identifiedIp() : QString(); }
    [[nodiscard]] QString relayUri() const override { return relay() ? relay()->uri() : QString(); }

    [[nodiscard]] std::uint32_t connectionId(const std::shared_ptr<EventSource>& source) const override
    {
        // The cast fails for a source that is no server connection, and for a null one; both give
        // 0.
        const auto manager = std::dynamic_pointer_cast<Manager>(source);
        return manager ? manager->id() : 0;
    }

private:
    // May be null, which is why relayIdentifiedIp() and relayUri() test it and otherwise return an
    // empty text.
    [[nodiscard]] static std::shared_ptr<ConnectionProxy> relay() { return Manager::relay()->connectionProxy(); }
};

class OwnUser final : public LogUser {
public:
    // This is the uid, not the pid by which broadcasts and remote events name a user.
    [[nodiscard]] QString uid() const override { return MyUserData::getInstance()->uid; }
    [[nodiscard]] bool asHost() const override { return MyUserData::getInstance()->asHost(); }
};

}  // namespace

// The caller has to keep the core alive, because the session refers to it weakly.
void provideLiveSession(const std::shared_ptr<LiveCore>& core)
{
    LiveSession::setCurrent(make<PresentSession>(core));
    LogServers::setCurrent(make<LiveServers>());
    LogUser::setCurrent(make<OwnUser>());
    // Until this is set, the dispatcher takes both delays as 0. A free function fits here, because
    // the dispatcher can call it without regard to the life of the session or the core.
    LiveRemoteEventDispatcher::getInstance()->setStreamDelays(streamDelays);
}

}  // namespace aulivo
