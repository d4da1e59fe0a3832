#pragma once

#include "core/ConnectionManagerEvent.h"
#include "net/LiveSession.h"
#include "service/net/PlayedHosts.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo::testing {

/// A seminar as its connections see it, with everything they said to it.
class ScriptedSession final : public LiveSession {
public:
    [[nodiscard]] std::shared_ptr<UserData> myUser() const override { return user; }
    [[nodiscard]] bool logined() const override { return isLogined; }
    [[nodiscard]] bool publishing() const override { return isPublishing; }
    [[nodiscard]] int presentersMultiBitrateLength() const override { return bitrates; }
    [[nodiscard]] std::shared_ptr<LiveCdnTroubleInfo> edgeInfo() const override { return trouble; }
    [[nodiscard]] QStringList ownEdgeBlackList() const override { return blackList; }
    void startRefreshStreams() override { log.append("refresh"); }
    void submit(const QString& line, const Value& detail) override
    {
        log.append(line.section(u'\t', 0, 0) + u' ' + detail.toText());
    }
    void sendRelayServerLog(std::uint32_t cdnType) override { log.append(u"relay %1"_s.arg(cdnType)); }

    std::shared_ptr<UserData> user = make<UserData>();
    bool isLogined = false;
    bool isPublishing = false;
    int bitrates = 0;
    std::shared_ptr<LiveCdnTroubleInfo> trouble;
    QStringList blackList;
    QStringList log;
};

/// How tests write down the news of a connection: with its reason, if it has one.
inline QString textWithReason(const Event& event)
{
    const auto* news = dynamic_cast<const ConnectionManagerEvent*>(&event);
    return news && news->reason() ? event.type() + u' ' + QString::number(news->reason()) : event.type();
}

/// All hosts of a seminar, played by one server.
class SeminarNetwork {
public:
    SeminarNetwork()
    {
        LiveSession::setCurrent(session);
        server.application("p_Check");
    }

    service::RtmpServer server;
    service::PlayedHosts hosts{server.port()};
    std::shared_ptr<ScriptedSession> session = make<ScriptedSession>();
};

}  // namespace aulivo::testing
