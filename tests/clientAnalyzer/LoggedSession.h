/*
 * Stands in for the servers and the user that the client's logs ask, and records what the center
 * server is told. A test keeps a LoggedSession, calls login() to make its servers and user the
 * current ones, and then changes their fields to play a lost connection, a new relay or a host.
 * Until login() nothing here is in effect.
 */
#pragma once

#include "clientAnalyzer/logs/LogServers.h"
#include "clientAnalyzer/logs/LogUser.h"
#include "core/ConnectionManagerEvent.h"
#include "data/ConnectionType.h"
#include "data/settings/LiveDefine.h"

namespace aulivo::testing {

/// The servers of a seminar as logs see them, and what they were told.
struct LoggedServers final : LogServers {
    [[nodiscard]] bool isConnectedCenterServer() const override { return isConnected; }
    void callingCenterServer(const QString& method, const std::vector<Value>& arguments) override
    {
        // The arguments are kept as one list value, so tests can index them or compare their
        // joined text.
        calls.emplace_back(method, Value::list(arguments));
    }
    [[nodiscard]] std::shared_ptr<EventSource> centerServer() const override { return center; }
    [[nodiscard]] std::optional<double> communicationBytes(std::uint32_t connectionId) const override
    {
        // Any id but that of the center is answered with the whiteboard's count.
        return connectionId == ConnectionType::CENTER ? centerBytes : whiteboardBytes;
    }
    [[nodiscard]] QString edgeIp() const override { return edge; }
    [[nodiscard]] std::uint32_t cdnType() const override { return cdn; }
    [[nodiscard]] QString relayIdentifiedIp() const override { return relayIp; }
    [[nodiscard]] QString relayUri() const override { return uri; }
    [[nodiscard]] std::uint32_t connectionId(const std::shared_ptr<EventSource>& source) const override
    {
        // The relay is told by identity, so an event must come from this very object to count as
        // the relay's.
        return source == relay ? 4 : 0;
    }

    bool isConnected = true;
    std::optional<double> centerBytes;
    std::optional<double> whiteboardBytes;
    QString edge;
    std::uint32_t cdn = 0;
    QString relayIp;
    QString uri;
    std::shared_ptr<EventSource> center = make<EventSource>();
    std::shared_ptr<EventSource> relay = make<EventSource>();
    std::vector<std::pair<QString, Value>> calls;
};

struct Ann final : LogUser {
    [[nodiscard]] QString uid() const override { return u"Ann"_s; }
    [[nodiscard]] bool asHost() const override { return isHost; }
    bool isHost = false;
};

/// Ann is in a seminar whose settings these are.
struct LoggedSession {
    void login(std::vector<Value::Entry> settings = {})
    {
        // Added here so that each login has a user id, whatever other settings a test gives.
        settings.emplace_back("seminarUserId", "user-1");
        LiveDefine::createWithObject(Value::record(std::move(settings)));
        LogServers::setCurrent(servers);
        LogUser::setCurrent(user);
    }

    std::shared_ptr<LoggedServers> servers = make<LoggedServers>();
    std::shared_ptr<Ann> user = make<Ann>();
};

}  // namespace aulivo::testing
