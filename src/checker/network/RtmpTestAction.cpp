/*
 * Tries the configured media servers and CDNs side by side and ends in one report with a section
 * for each. `addServer` gives a server its place in `_servers` before its attempt starts, `report`
 * fills the place in, and once none is still waiting `finishTest` sums up. On the way, addresses
 * that worked are left in the core: the best media server, which the speed test connects to, and
 * the CloudFront one.
 */
#include "checker/network/RtmpTestAction.h"

#include "checker/network/ConnectTesterActionEvent.h"
#include "checker/network/ParallelCheckActionEvent.h"
#include "checker/network/ParallelProtocolCheckAction.h"
#include "core/DebugTrace.h"
#include "data/wire.h"
#include "net/ProtocolListParser.h"
#include "net/relay/OVPConnectionProxy.h"

namespace aulivo {
namespace {

/// Best is the way that seminars go when nothing is in the way.
int rankOf(const ProtocolData& way)
{
    // rtmp on 1935 at 1999 ms is best; at 2000 ms, or by another protocol or port, a way is merely
    // OK.
    const bool isBest = way.protocol == u"rtmp" && way.port == u"1935" &&
                        way.connectTime < ParallelProtocolCheckAction::LOGICAL_WARNING_DURATION;
    return isBest ? CheckerUtil::RANK_GOOD : CheckerUtil::RANK_OK;
}

void trace(const QString& name, const ParallelCheckActionEvent& result)
{
    const ProtocolData& way = result.protocolData();
    if (result.type() == ParallelCheckActionEvent::PROTOCOL_FIX)
        DebugTrace::sendLog(u"[RtmpTestAction] success %1 = %2://%3:%4 (%5[msec])"_s.arg(
            name, way.protocol, result.domain(), way.port, QString::number(way.connectTime)));
    else
        DebugTrace::sendLog(u"[RtmpTestAction] failed %1 = %2"_s.arg(name, result.domain()));
}

}  // namespace

void RtmpTestAction::run()
{
    const QStringList applications = wire::texts(define().defaultAppNames());
    const QString instance = define().defaultInstanceName();
    int number = 0;
    for (const QString& address : wire::texts(define().vpcFmsAddressList()))
        check(CheckerUtil::getVpcServerPrifix(QString::number(++number)),
              make<ParallelProtocolCheckAction>(address, instance, ProtocolListParser::getProtocolTypeList(),
                                                applications),
              u"VpcServerTest"_s, &RtmpTestAction::useMediaServer);

    // CDN numbers start afresh and are drawn just for configured ones, so they have no gaps:
    // without CloudFront, Akamai becomes number 1.
    number = 0;
    const auto nextCdn = [&number] { return CheckerUtil::getCdnServerPrifix(QString::number(++number)); };
    const QString cloudfront = define().cloudfrontFmsAddress();
    const QString cloudfrontApplication = define().cloudfrontAppName();
    const QString cloudfrontInstance = define().cloudfrontInstanceName();
    if (!cloudfront.isEmpty() && !cloudfrontApplication.isEmpty() && !cloudfrontInstance.isEmpty())
        check(nextCdn(),
              make<ParallelProtocolCheckAction>(cloudfront, cloudfrontInstance,
                                                ProtocolListParser::getProtocolTypeList({}, true),
                                                QStringList(cloudfrontApplication)),
              u"CloudFrontServerTest"_s, &RtmpTestAction::useCloudfront);
    if (const QString akamai = define().akamaiFmsAddress(); !akamai.isEmpty())
        checkAkamai(nextCdn(), akamai);
    if (const QString jstream = define().jstreamFmsAddress(); !jstream.isEmpty())
        check(nextCdn(),
              make<ParallelProtocolCheckAction>(jstream, instance,
                                                ProtocolListParser::getProtocolTypeList({}, true, false), applications),
              u"JstreamServerTest"_s);

    // With nothing to try, no result would ever come to end the test.
    if (_servers.empty())
        finishTest();
}

void RtmpTestAction::destroy()
{
    _checks.clear();
    closeAkamai();
    CheckerCommonTestAction::destroy();
}

// Servers whose ways are tried here

void RtmpTestAction::check(const QString& prefix, const std::shared_ptr<ParallelProtocolCheckAction>& way,
                           const QString& name, Use use)
{
    const auto finished = [this, place = addServer(prefix), name, use](const ParallelCheckActionEvent& result) {
        trace(name, result);
        const bool isReached = result.type() == ParallelCheckActionEvent::PROTOCOL_FIX;
        // Goes before `report`, which may end the test and start the speed test at once: that one
        // reads the address stored here.
        if (isReached && use)
            (this->*use)(result);
        report(place, isReached ? rankOf(result.protocolData()) : CheckerUtil::RANK_NG, result.details());
    };
    way->addEventListener({ParallelCheckActionEvent::PROTOCOL_FIX, ParallelCheckActionEvent::PROTOCOL_ERROR},
                          {this, finished});
    _checks.push_back(way);
    way->run();
}

void RtmpTestAction::useMediaServer(const ParallelCheckActionEvent& result)
{
    const ProtocolData& way = result.protocolData();
    // Compared by rank first, then by time: rtmp on 1935 in 300 ms beats another port in 100 ms.
    // An equal way doesn't replace the earlier one, and the address may still change until the
    // last media server has reported.
    const auto merit = [](const ProtocolData& one) { return std::pair(rankOf(one), -one.connectTime); };
    if (_bestMediaWay && merit(way) <= merit(*_bestMediaWay))
        return;
    _bestMediaWay = way;
    // Built with the application of the speed test, not the one that the way was tried with.
    core().normalStreamingServerUrl =
        way.uri(result.domain(), define().downSpeedAppName(), define().defaultInstanceName());
}

void RtmpTestAction::useCloudfront(const ParallelCheckActionEvent& result)
{
    core().cdnStreamingServerUrl =
        result.protocolData().uri(result.domain(), define().cloudfrontAppName(), define().cloudfrontInstanceName());
}

// Akamai, which finds its own way

void RtmpTestAction::checkAkamai(const QString& prefix, const QString& address)
{
    _akamaiPlace = addServer(prefix);
    _ovp = make<OVPConnectionProxy>(ProtocolListParser::getOvpProtocolTypeList());
    _ovp->addEventListener(StatusEvent::netStatus, {this, &RtmpTestAction::akamaiAnswered});
    _ovp->addEventListener({CdnConnection::error, ErrorEvent::ioError, ErrorEvent::asyncError},
                           {this, &RtmpTestAction::akamaiFailed});
    _ovp->connect(address);
}

void RtmpTestAction::akamaiAnswered(const StatusEvent& event)
{
    if (event.code() != u"NetConnection.Connect.Success")
        return akamaiFailed();
    // Read before `closeAkamai`, which lets go of the proxy.
    const auto [protocol, port] = _ovp->reachedEndpoint();
    closeAkamai();
    const QString way = (protocol + u':' + port).toUpper();
    // The time isn't measured here, so `connectTime` keeps its default and the line carries
    // CAUSE_NON_DISCLOSURE in its place.
    report(_akamaiPlace, rankOf({protocol, port}),
           {CheckerUtil::getDetailedLabelWithCause(way, CheckerUtil::CAUSE_NON_DISCLOSURE)});
}

void RtmpTestAction::akamaiFailed()
{
    closeAkamai();
    report(_akamaiPlace, CheckerUtil::RANK_NG,
           {CheckerUtil::getNgCauseStrFromCausePrefix(CheckerUtil::CAUSE_NON_DISCLOSURE)});
}

void RtmpTestAction::closeAkamai()
{
    const auto ovp = std::exchange(_ovp, nullptr);
    if (!ovp)
        return;
    // Listeners go first, so that a status sent while closing isn't taken for a failure and
    // reported again.
    ovp->removeEventListenersOf(this);
    ovp->close();
}

// The report

std::size_t RtmpTestAction::addServer(const QString& prefix)
{
    // The place is an index, since a reference into the list could dangle once it grows.
    _servers.push_back({prefix});
    return _servers.size() - 1;
}

void RtmpTestAction::report(std::size_t place, int rank, const QStringList& details)
{
    _servers[place].rank = rank;
    _servers[place].details = details;
    // RANK_NO_TEST marks a place still waiting, so a result must not be reported with it: the test
    // would not end.
    if (std::ranges::find(_servers, CheckerUtil::RANK_NO_TEST, &Server::rank) == _servers.end())
        finishTest();
}

void RtmpTestAction::finishTest()
{
    // The worst server sets the rank, unlike in the HTTP test, where the better way does: one
    // RANK_NG among good ones makes the whole RANK_NG. Without servers it is RANK_NG as well.
    int rank = _servers.empty() ? CheckerUtil::RANK_NG : CheckerUtil::RANK_GOOD;
    QStringList summary;
    QStringList details;
    for (const Server& server : _servers) {
        rank = std::min(rank, server.rank);
        summary.append(CheckerUtil::getSummaryStrFromRank(server.prefix, server.rank));
        details.append(CheckerUtil::getDetailedStrFromPrefix(server.prefix, server.details));
    }
    // Dispatched directly, as `finishWith` puts a single prefix on the whole. Clean-up is left to
    // whoever gets the event, as in `CheckerConnectTestAction::testFinished`.
    dispatchEvent(make<ConnectTesterActionEvent>(ConnectTesterActionEvent::DID_FINISH_RTMP_CONNECT_TEST, rank,
                                                 summary.join(u'\n'), details.join(u"\n\n"_s)));
}

}  // namespace aulivo
