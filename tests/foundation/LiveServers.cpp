/*
 * Connects the client to the center, whiteboard and relay of a server run by the test, and keeps
 * the server's end of each connection so that call() can speak to the client through the right
 * one.
 */
#include "LiveServers.h"

#include <gtest/gtest.h>

#include "data/settings/LiveDefine.h"
#include "support/waitFor.h"

namespace aulivo::testing {

LiveServers::LiveServers()
{
    LiveDefine::createWithObject(Value::record());
    for (const std::uint32_t id : {ConnectionType::CENTER, ConnectionType::WHITEBOARD, ConnectionType::RELAY}) {
        const auto manager = LiveServerConnectionManager::getInstanceOf(id);
        manager->connect(server.uri("room"));
        EXPECT_TRUE(waitFor([&] { return manager->isConnected(); }));
        // The last client is this connection's peer only because each connection is awaited before
        // the next begins.
        _peers[id] = room.clients().back();
    }
}

void LiveServers::call(std::uint32_t connection, const QString& method, const Value& argument)
{
    _peers.at(connection)->call(u"callGateway"_s, {method, argument});
}

}  // namespace aulivo::testing
