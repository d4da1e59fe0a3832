/*
 * Tells which relay is in use from the relay list in LiveDefine, the flag _usePrimary and a custom
 * address, which while set decides the kind, the address and the application name. In the list the
 * first entry is the primary relay and the second the secondary. The answers are worked out at
 * each call, so they follow a change of the settings, of the flag or of the session's edge notice
 * at once.
 */
#include "net/relay/LiveRelayConfiguration.h"

#include <algorithm>

#include "core/DebugTrace.h"
#include "data/PropertyChangeEvent.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveSession.h"
#include "runtime/object/Singletons.h"
#include "runtime/time/Random.h"

namespace aulivo {
namespace {

Value relayServers()
{
    const auto define = LiveDefine::getInstance();
    return define ? define->relayServers() : Value();
}

std::uint32_t typeOf(const Value& relay)
{
    return relay["type"].toUInt32();
}

}  // namespace

void LiveRelayConfiguration::reset()
{
    // Listeners stay with the forgotten instance, so whoever wants the switch events must register
    // again on the next one, as LiveRelayConnectionManager does at each join.
    Singletons::forget(getInstance().get());
}

void LiveRelayConfiguration::setUsePrimary(bool usePrimary)
{
    if (usePrimary == _usePrimary)
        return;
    DebugTrace::sendLog(u"[LiveRelayConfiguration] usePrimary="_s + Value(usePrimary).toText());
    const PropertyChangeEvent::Change change = {u"useProperty"_s, _usePrimary, usePrimary, {}, {}};
    // Sent before the flag changes: a listener that asks the configuration now still gets the old
    // relay and must take the new choice from the event.
    dispatchEvent(make<PropertyChangeEvent>(WILL_SWITCH_CDN, change));
    _usePrimary = usePrimary;
    dispatchEvent(make<PropertyChangeEvent>(DID_SWITCH_CDN, change));
}

bool LiveRelayConfiguration::notAvailableSecondary() const
{
    return relayServers().size() < 2;
}

Value LiveRelayConfiguration::relayInUse() const
{
    const Value relays = relayServers();
    // The secondary is taken only if there is one; with a single relay the flag makes no
    // difference and entry 0 is used.
    return relays[!_usePrimary && relays.size() > 1 ? 1 : 0];
}

std::uint32_t LiveRelayConfiguration::cdnType() const
{
    return useCustom() ? RelayServerType::CUSTOM : typeOf(relayInUse());
}

std::uint32_t LiveRelayConfiguration::primaryCdnType() const
{
    return useCustom() ? RelayServerType::CUSTOM : typeOf(relayServers()[0]);
}

std::uint32_t LiveRelayConfiguration::secondaryCdnType() const
{
    const Value relays = relayServers();
    // Unlike primaryCdnType(), this pays no heed to a custom relay. With a single relay it gives
    // that one's kind.
    return typeOf(relays[relays.size() > 1 ? 1 : 0]);
}

QString LiveRelayConfiguration::seminarRelayAddress() const
{
    if (useCustom())
        return _customRelay;
    return useAkamai() ? QString() : settings::toText(relayInUse()["address"]);
}

QString LiveRelayConfiguration::seminarRelayApplicationName() const
{
    const auto define = LiveDefine::getInstance();
    if (!define || useAkamai())
        return {};
    if (useCustom())
        return define->customRelayApplicationName();
    // Listed edges have an application name of their own; that of the relay behind them is told by
    // applicationNameBehindEdges().
    if (useQuazel() && define->quazelCdnAddressList().size() > 0)
        return define->quazelCDNApplicationName();
    return applicationNameBehindEdges();
}

QString LiveRelayConfiguration::applicationNameBehindEdges() const
{
    return settings::toText(relayInUse()["applicationName"]);
}

QString LiveRelayConfiguration::cdnOriginPath()
{
    const auto define = LiveDefine::getInstance();
    if (!define)
        return {};
    return u"rtmp://"_s + define->centerServerAddress() + u":1935/"_s + define->centerApplicationName() + u'/' +
           define->seminarId();
}

LiveCdnTroubleInfo::Edges LiveRelayConfiguration::deprecatedEdges() const
{
    const auto info = LiveSession::current()->edgeInfo();
    return info ? info->deprecatedEdges : LiveCdnTroubleInfo::Edges();
}

LiveCdnTroubleInfo::Edges LiveRelayConfiguration::recommendEdges() const
{
    const auto info = LiveSession::current()->edgeInfo();
    return info ? info->recommendEdges : LiveCdnTroubleInfo::Edges();
}

bool LiveRelayConfiguration::isDeprecated(const QString& ip) const
{
    const auto edges = deprecatedEdges();
    return std::ranges::find(edges, ip, &LiveCdnEdgeInfo::ip) != edges.end();
}

std::optional<LiveCdnEdgeInfo> LiveRelayConfiguration::chooseRecommendedEdge(std::uint32_t cdnType) const
{
    auto edges = recommendEdges();
    const auto blackList = LiveSession::current()->ownEdgeBlackList();
    const auto isBlackListed = [&](const LiveCdnEdgeInfo& edge) { return blackList.contains(edge.ip); };
    // When every recommended edge is on the black list, none is removed, as a doubtful edge is
    // better than no choice.
    if (!std::ranges::all_of(edges, isBlackListed))
        std::erase_if(edges, isBlackListed);
    std::erase_if(edges, [&](const LiveCdnEdgeInfo& edge) { return edge.cdnType != cdnType; });
    if (edges.empty())
        return std::nullopt;
    // With three edges a draw of 0.5 gives 1.5, cut to index 1. The draw must stay below 1 to keep
    // the index in range.
    return edges[static_cast<std::size_t>(random::next() * static_cast<double>(edges.size()))];
}

}  // namespace aulivo
