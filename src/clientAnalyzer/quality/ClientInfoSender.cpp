/*
 * Builds one LTSV line from the analyzers' values and facts about the user, device and servers,
 * and submits it through the error log call with the client info flag set. The time comes first,
 * then the measured values in the order of the records, then the rest.
 */
#include "clientAnalyzer/quality/ClientInfoSender.h"

#include "clientAnalyzer/logs/LogServers.h"
#include "clientAnalyzer/logs/LogUser.h"
#include "clientAnalyzer/quality/ClientInfoSendData.h"
#include "clientAnalyzer/quality/ComStreamAnalyzer.h"
#include "clientAnalyzer/quality/PingReceiveAnalyzer.h"
#include "clientAnalyzer/quality/PlayerFpsAnalyzer.h"
#include "clientAnalyzer/quality/StreamBufferAnalyzer.h"
#include "clientAnalyzer/quality/StreamReceiveAnalyzer.h"
#include "core/DateUtils.h"
#include "core/LTSVBuilder.h"
#include "core/OSTypeUtils.h"
#include "core/TimeAdjuster.h"
#include "data/RelayServerType.h"
#include "data/settings/LiveDefine.h"

namespace aulivo {
namespace {

// Goes out as D; 0 stands for whatever is neither Android nor iOS.
int deviceNumber()
{
    return OSTypeUtils::isAndroid() ? 1 : OSTypeUtils::isiOS() ? 2 : 0;
}

// Types from QUAZEL to AKAMAI pass unchanged, both ends included, and all else becomes 9. A new
// relay type outside this range would be reported as 9 too.
std::uint32_t cdnNumber(std::uint32_t type)
{
    constexpr std::uint32_t other = 9;
    return type >= RelayServerType::QUAZEL && type <= RelayServerType::AKAMAI ? type : other;
}

}  // namespace

// Whatever analyzer is listed here has to return ClientInfoSendData, because send() casts the
// records without a check.
ClientInfoSender::ClientInfoSender()
    : CenterServerCallSender(INTERVAL, std::vector<Analyzer>{make<StreamReceiveAnalyzer>(), make<PingReceiveAnalyzer>(),
                                                             make<PlayerFpsAnalyzer>(), make<StreamBufferAnalyzer>(),
                                                             make<ComStreamAnalyzer>()})
{
}

void ClientInfoSender::send(const Records& datas)
{
    // Taken once, so that the TIME field and the time of the log message agree.
    const Date now = TimeAdjuster::currentTime();
    LTSVBuilder line;
    line.add(u"TIME"_s, DateUtils::format(now, u"{0}-{1}-{2} {3}:{4}:{5}"_s));
    for (const auto& data : datas) {
        for (const auto& [label, value] : std::static_pointer_cast<ClientInfoSendData>(data)->values)
            line.add(label, value);
    }

    const auto define = LiveDefine::getInstance();
    const auto servers = LogServers::current();
    const auto user = LogUser::current();
    line.add(u"SEM"_s, define->seminarId());
    // 0 for a host, 1 for everyone else.
    line.add(u"R"_s, user->asHost() ? 0 : 1);
    line.add(u"D"_s, deviceNumber());
    // Left out rather than written empty, as for hosts. Fields therefore have to be found by
    // label, not by position.
    if (const QString edge = servers->edgeIp(); !edge.isEmpty())
        line.add(u"EDGE"_s, edge);
    line.add(u"CDN"_s, cdnNumber(servers->cdnType()));
    line.add(u"SID"_s, define->seminarUserID());
    line.add(u"UID"_s, user->uid());
    line.add(u"UUID"_s, define->uuid());
    // Goes straight to the call and not through the error pool, so ErrorAnalyzer's limit of ten
    // doesn't touch it.
    submitErrorLog({{now, line.buildLine()}}, true);
}

}  // namespace aulivo
