#pragma once

#include "data/ConnectionType.h"
#include "net/ServerConnectionManager.h"

namespace aulivo {

class KeepAliveObserver;

/// One server connection of a live seminar; each server has one manager, see ConnectionType:
///
///     LiveServerConnectionManager::whiteboard()->isConnected();
class LiveServerConnectionManager : public ServerConnectionManager {
protected:
    struct Key {};

public:
    using CallHandler = ConnectionProxy::CallHandler;

    static std::shared_ptr<LiveServerConnectionManager> getInstanceOf(std::uint32_t id);
    static std::shared_ptr<LiveServerConnectionManager> center() { return getInstanceOf(ConnectionType::CENTER); }
    static std::shared_ptr<LiveServerConnectionManager> streaming() { return getInstanceOf(ConnectionType::STREAMING); }
    static std::shared_ptr<LiveServerConnectionManager> whiteboard()
    {
        return getInstanceOf(ConnectionType::WHITEBOARD);
    }
    static std::shared_ptr<LiveServerConnectionManager> relay() { return getInstanceOf(ConnectionType::RELAY); }
    static std::shared_ptr<LiveServerConnectionManager> movie() { return getInstanceOf(ConnectionType::MOVIE); }

    LiveServerConnectionManager(Key, std::uint32_t id) : ServerConnectionManager(id) {}

    /// Asked to connect and not to close, and yet there is no connection.
    [[nodiscard]] bool isMissing() const { return !_uri.isEmpty() && !_isHopeClosed && !isConnected(); }

    void connect(const QString& uri, Arguments arguments = {}) override;
    bool reconnect(Arguments arguments = {});  ///< to the address of the last connect; false when there was none
    void renew();
    void close() override;
    void destroy();  ///< closes without a word; the next to ask for this server gets a new manager

    void addCallHandler(const QString& method, const CallHandler& handler);
    CallHandler removeCallHandler(const QString& method, const CallHandler& handler);

    // The observer's two events come from the manager too
    void startKeepAliveObservation();
    void stopKeepAliveObservation();

    bool timeoutKeepAlive = false;  ///< the whiteboard's own keep-alive has failed since the last connect

protected:
    void applyPingSettings() override;
    void connected() override;
    void failed(const StatusEvent& event, std::optional<std::uint32_t> reason) override;
    [[nodiscard]] std::uint32_t reasonOfRejection(const QString& message) const override;

private:
    void passOnKeepAlive(Event& event);

    std::shared_ptr<KeepAliveObserver> _keepAliveObserver;
    QString _uri;  // of the last connect
    bool _isReconnect = false;
};

/// Calls a method of the center server. What it answers comes as a remote event, if at all.
void tellCenter(const QString& method, const ConnectionProxy::Arguments& arguments = {});

}  // namespace aulivo
