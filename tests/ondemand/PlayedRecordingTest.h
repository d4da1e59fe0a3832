/*
 * Gives each test a service of its own, with one short recording in its library, and the steps of
 * a viewer's visit: logsIn(), then entering(), then leaves(). Each step starts to listen for its
 * closing events before it sets the work off, so that an early answer isn't missed, and then waits
 * until one has come. entering() and leaves() work on the same OndemandCore singleton, which the
 * destructor clears.
 */
#pragma once

#include <gtest/gtest.h>

#include "data/settings/OndemandDefine.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/join/ConnectOndemandErrorEvent.h"
#include "ondemand/join/DisconnectOndemandEvent.h"
#include "ondemand/join/LoginOndemandAction.h"
#include "ondemand/join/OndemandServerConnectionManager.h"
#include "ondemand/loading/OndemandLoadDataEvent.h"
#include "ondemand/loading/OndemandLoadDataProgressEvent.h"
#include "service/seminar/Seminar.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {

/// A viewer at the service, who enters its recordings.
class PlayedRecordingTest : public ::testing::Test {
protected:
    using Servers = OndemandServerConnectionManager;

    PlayedRecordingTest()
    {
        service::RecordedSeminar seminar;
        seminar.scene(60, u"Opening"_s).turnsTo(0, 0);
        seminar.page(u"board/1.jpg"_s);
        service.library().add(u"recording"_s, seminar);
    }
    // This body runs before the member service is destroyed, so the singletons go while the
    // service still stands, and the next test starts with new ones.
    ~PlayedRecordingTest() override { Singletons::clear(); }

    // Takes amfUrl and session_key out of the invocation's query and joins them to one address,
    // amfUrl?session_key=..., which the login is run with.
    [[nodiscard]] QString gateway(const QString& content = u"recording"_s)
    {
        const QUrl invocation(service.gateway().invocation(u"ondemandinfo"_s, content));
        const QUrlQuery query(invocation);
        return query.queryItemValue("amfUrl") + u"?session_key="_s + query.queryItemValue("session_key");
    }

    /// Of the login.
    bool logsIn(const QString& content = u"recording"_s)
    {
        const auto login = make<LoginOndemandAction>();
        testing::Heard outcome(*login, {LoginOndemandEvent::DID_COMPLETE, LoginOndemandEvent::DID_ERROR});
        login->run(gateway(content));
        // False on DID_ERROR and also when nothing has come in time; front() is read only once
        // there is an outcome.
        return testing::waitFor([&] { return !outcome.isEmpty(); }) &&
               outcome.front() == LoginOndemandEvent::DID_COMPLETE;
    }

    /// How it ended.
    QString entering()
    {
        const auto core = OndemandCore::getInstance();
        const testing::Heard outcome(*core, {OndemandCoreEvent::DID_COMPLETE_ONDEMAND, OndemandLoadDataEvent::DID_ERROR,
                                             ConnectOndemandErrorEvent::DID_PROTOCOL_ERROR_ON_CENTER_SERVER,
                                             ConnectOndemandErrorEvent::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER,
                                             ConnectOndemandErrorEvent::DID_CONNECT_ERROR_ON_STREAMING_SERVER});
        core->run();
        // The first event decides. "silence" means that none of them came in time, so a failed
        // comparison shows which of the two happened.
        return testing::waitFor([&] { return !outcome.isEmpty(); }) ? outcome.front() : u"silence"_s;
    }

    bool leaves()
    {
        const auto core = OndemandCore::getInstance();
        const testing::Heard outcome(*core, {DisconnectOndemandEvent::DID_COMPLETE_DISCONNECT_SEMINAR});
        core->runDisconnect();
        return testing::waitFor([&] { return !outcome.isEmpty(); });
    }

    /// Clients that the server still has.
    [[nodiscard]] int connectedClients(const QString& server = u"recordings"_s)
    {
        return service.server().application(server).connectedClients();
    }

    service::Seminar service;
};

}  // namespace aulivo
