/*
 * Decides whether a notice from the service leads to another relay connection. Both kinds of
 * notice, and the end of the join, meet in applyCdnTroubleInfo(), which checks the preconditions,
 * has prepareChange() choose a cause and hands that to the core. The trouble info is read from the
 * room data each time, not passed along. While a relay change is running the request waits in
 * _postponed, and the notification of the changed relay starts it again.
 */
#include "foundation/video/RelayTrouble.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "data/LiveClientEventNames.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"
#include "net/relay/ConnectLiveRelayServerAction.h"
#include "net/relay/LiveRelayConfiguration.h"

namespace aulivo {
namespace {

using Change = ConnectLiveRelayServerAction;

void trace(const QString& text)
{
    DebugTrace::sendLog(u"[LiveCore] "_s + text);
}

}  // namespace

void RelayTrouble::initialize()
{
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::UPDATE_EDGE_INFO, {this, &RelayTrouble::didReceiveRecommendedEdges});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE,
                                 {this, &RelayTrouble::didClearDeprecatedEdges});
    NotificationCenter::getDefaultCenter()->addObserver({this, &RelayTrouble::didChangeRelayServer},
                                                        SeminarSDKNotificationNames::nDidChangeRelayServer);
}

void RelayTrouble::destroy()
{
    stopListening();
}

void RelayTrouble::didReceiveRecommendedEdges(RemoteEvent& event)
{
    const auto info = event.record<LiveCdnTroubleInfo>();
    // Stored before anything else, even when null, because applyCdnTroubleInfo() and
    // prepareChange() read it from there.
    LiveRoomDataManager::getInstance()->edgeInfo.set(info);
    if (!info)
        return;
    const auto self = share(this);  // who is told may end the seminar
    if (info->replyRetryFailure())
        _core.dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_RECEIVED_NEW_EDGE_IP));
    // With a custom relay hasTrouble is false in applyCdnTroubleInfo(), so a change would come to
    // nothing; the streams are refreshed instead.
    if (LiveRelayConfiguration::getInstance()->useCustom())
        _core.startRefreshStreams();
    else
        applyCdnTroubleInfo(info->replyRetryFailure() ? Occasion::RefreshDidNotHelp : Occasion::Trouble);
}

void RelayTrouble::didClearDeprecatedEdges()
{
    const auto self = share(this);
    _core.dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE));
    trace(u"didAcceptNoticeClearDeprecatedEdge change Edge-server None Recommended"_s);
    applyCdnTroubleInfo(Occasion::AllEdgesAreSound);
}

/// Not at once: others still hear of the change.
void RelayTrouble::didChangeRelayServer()
{
    // Emptied before it is scheduled, so a second notification doesn't run it twice and the call
    // itself can postpone again.
    if (const auto postponed = std::exchange(_postponed, nullptr))
        Schedule::instance().after(0, postponed);
}

void RelayTrouble::applyCdnTroubleInfo(Occasion occasion)
{
    if (!LiveRoomDataManager::getInstance()->logined())
        return;  // the end of the join comes back to it
    if (Change::isAnyRunning()) {
        // Only the latest occasion is kept: if Trouble and then RefreshDidNotHelp come during one
        // change, the second alone is applied.
        _postponed = Callback<void()>(this, [=, this] { applyCdnTroubleInfo(occasion); });
        return;
    }
    const auto info = LiveRoomDataManager::getInstance()->edgeInfo();
    const bool hasTrouble = info && info->hasTrouble() && !LiveRelayConfiguration::getInstance()->useCustom();
    // The notice that all edges are sound needs no trouble info, but the audience role and a
    // connected relay are required on every occasion.
    if (!MyUserData::getInstance()->asAudience() || !LiveServerConnectionManager::relay()->isConnected() ||
        !(hasTrouble || occasion == Occasion::AllEdgesAreSound))
        return;
    // Call it only when the change can follow at once: despite being const, it may already switch
    // the configuration between primary and secondary.
    const Change::Cause cause = prepareChange(occasion);
    if (cause != Change::CAUSE_NORMAL_CONNECTION)
        _core.changeRelay(cause, occasion == Occasion::RefreshDidNotHelp);
}

Change::Cause RelayTrouble::prepareChange(Occasion occasion) const
{
    const auto info = LiveRoomDataManager::getInstance()->edgeInfo();
    const auto relay = LiveRelayConfiguration::getInstance();
    const bool wantsSecondary = info && info->useSecondary;
    // The CDN comes before the edge. Once switched, the same info no longer matches here and the
    // next notice goes on to the edge.
    if (wantsSecondary && relay->usePrimary()) {
        trace(u"change CDN"_s);
        relay->setUsePrimary(false);
        return Change::CAUSE_CHANGE_CDN;
    }
    // The way back needs a refresh in vain as well: on plain Trouble the client stays on the
    // secondary CDN and only its edge is examined.
    if (!wantsSecondary && !relay->usePrimary() && !relay->notAvailableSecondary() &&
        occasion == Occasion::RefreshDidNotHelp) {
        trace(u"change to Primary CDN From Secondary CDN"_s);
        relay->setUsePrimary(true);
        return Change::CAUSE_CHANGE_CDN_TO_PRIMARY;
    }

    const QString edge = LiveServerConnectionManager::relay()->connectionProxy()->identifiedIp();
    // Without a known address there is nothing to compare, so even sound edges cause no change.
    if (edge.isEmpty())
        return Change::CAUSE_NORMAL_CONNECTION;
    // Tested first, so a deprecated edge is logged as such whatever the occasion was.
    if (relay->isDeprecated(edge)) {
        trace(u"change Edge-server"_s);
        ClientEventLogger::submit(LiveClientEventNames::WARNING_MATCH_DEPRECATED_EDGE, edge);
    } else if (occasion == Occasion::RefreshDidNotHelp) {
        ClientEventLogger::submit(LiveClientEventNames::EFO_DID_RECEIVED_NEW_EDGE_IP);
    } else if (occasion == Occasion::AllEdgesAreSound) {
        ClientEventLogger::submit(LiveClientEventNames::EFO_ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE);
    } else {
        // Plain trouble concerns other edges than this one.
        return Change::CAUSE_NORMAL_CONNECTION;
    }
    return Change::CAUSE_CHANGE_EDGE;
}

}  // namespace aulivo
