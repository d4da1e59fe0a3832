/*
 * Plans in which turns the addresses of relays are tried, as a queue of lines that each name a
 * relay and groups of addresses. The constructor fills the queue to suit the occasion, and next()
 * goes through it until a line yields addresses. On its way it switches LiveRelayConfiguration to
 * the line's relay, because the addresses are read from the relay in use. Usual lines serve for
 * one turn; those behind them offer what hasn't been tried yet.
 */
#include "net/relay/RelayOrder.h"

#include <algorithm>

#include "core/DebugTrace.h"
#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/LiveDefine.h"
#include "data/wire.h"
#include "net/relay/LiveRelayConfiguration.h"

namespace aulivo {
namespace {

constexpr bool primary = true;
constexpr bool secondary = false;

std::shared_ptr<LiveRelayConfiguration> configuration()
{
    return LiveRelayConfiguration::getInstance();
}

QStringList customRelayAddresses()
{
    return wire::texts(LiveDefine::getInstance()->customRelayAddressList());
}

}  // namespace

RelayOrder::RelayOrder(const Occasion& occasion) : _recommendedEdge(occasion.recommendedEdge)
{
    // Without takesAny the plan ends after the usual order: the former relay gets no place of its
    // own and nothing left out is gathered.
    if (!occasion.takesAny) {
        addUsualOrder();
        return;
    }
    if (occasion.former != Entrance::Unknown && !customRelayAddresses().isEmpty())
        placeFormer(occasion.former);
    if (!configuration()->useCustom())  // who has lost one looks among all
        addUsualOrder();
    addWhatIsLeftOut();
}

/// Others can stand in for it: it comes first or last.
void RelayOrder::placeFormer(Entrance entrance)
{
    // Once _former is set, isDue() keeps its address out of the usual lines, whichever branch
    // follows.
    _former = configuration()->lastServing();
    if (!_former)
        return;
    if (entrance == Entrance::OpenAgain)
        _lines.push_back({_former->isOfPrimary, {FormerRelay}});
    else if (_former->isCustom())
        setTried(*_former);  // who has lost it notices when it is back
}

void RelayOrder::addUsualOrder()
{
    const bool present = configuration()->usePrimary();
    if (!_recommendedEdge.isEmpty()) {
        _lines.push_back({present, {CustomRelays, RecommendedEdge}});
        // Holds the listed edges for the case that the recommended one can't be reached; refused()
        // drops this line while it is next.
        _lines.push_back({.isOfPrimary = present,
                          .groups = {Edges},
                          .isForUnreached = true,
                          .trace = u"cannot success p_check on IP. Retry connection on FQDN."_s});
    } else {
        _lines.push_back({present, {CustomRelays, Edges}});
    }
    _lines.push_back({present, {Cdn}});
    // Goes one way only: who is on the secondary gets no lines for the primary here. With a single
    // relay usePrimary() is false, so nothing is added either.
    if (present == primary)
        _lines.push_back({.isOfPrimary = secondary,
                          .groups = {Edges, Cdn},
                          .trace = u"cannot success connection to primary-cdn. It will connect to secondary-cdn."_s});
}

void RelayOrder::addWhatIsLeftOut()
{
    // Gives six lines, three for the primary and then three for the secondary. Custom relays and
    // edges come first, then the address behind the edges, then the CDN.
    for (const bool relay : {primary, secondary}) {
        for (const auto& groups : {std::vector{CustomRelays, Edges}, {BehindEdges}, {Cdn}})
            _lines.push_back({.isOfPrimary = relay, .groups = groups, .isUsual = false});
    }
}

bool RelayOrder::next()
{
    // While a custom relay is set, the configuration reports the custom kind, and relaysOf() would
    // find no edges and no CDN.
    configuration()->setCustomRelay({});  // until one of them answers
    _relays.clear();
    while (_relays.empty() && !_lines.empty()) {
        turnTo(_lines.front());
        // A usual line is used up by its turn. Another one stays in front as long as it yields
        // relays, so their addresses must be marked as tried before the next call, or the same
        // ones come again.
        if (_line.isUsual || _relays.empty())
            _lines.pop_front();
    }
    if (!_relays.empty() && !_line.trace.isEmpty())
        DebugTrace::sendLog(u"[ConnectLiveRelayServerAction] "_s + _line.trace);
    return !_relays.empty();
}

void RelayOrder::turnTo(const Line& line)
{
    // Set before the loop, since relaysOf() and isDue() read it.
    _line = line;
    // The switch happens even if the line then yields nothing, and it sends the configuration's
    // events whenever the choice changes.
    if (!configuration()->notAvailableSecondary())
        configuration()->setUsePrimary(line.isOfPrimary);
    // The former relay passes without isDue(), which would refuse it in a usual line for being the
    // former one.
    for (const Group group : line.groups)
        std::ranges::copy_if(relaysOf(group), std::back_inserter(_relays),
                             [&](const RelayAddress& relay) { return group == FormerRelay || isDue(relay); });
}

bool RelayOrder::isDue(const RelayAddress& relay) const
{
    // Usual lines don't look at _tried, so an address tried before may come up again in them.
    if (_line.isUsual)
        return !_former || relay.address != _former->address;
    return !relay.address.isEmpty() && !_tried.contains(relay.address);
}

/// Empty where the relay in use has none.
std::vector<RelayAddress> RelayOrder::relaysOf(Group group) const
{
    const auto relay = configuration();
    const auto define = LiveDefine::getInstance();
    const bool hasEdges = relay->useQuazel() && define->quazelCdnAddressList().size() > 0;
    std::vector<RelayAddress> relays;
    const auto add = [&](const QStringList& addresses, const QString& application, std::uint32_t type) {
        for (const QString& address : addresses)
            relays.push_back({address, application, type, _line.isOfPrimary});
    };
    // Adds nothing when the relay in use is of another kind. A line with both Edges and Cdn
    // therefore yields just the group that fits.
    const auto addOwn = [&](const QStringList& addresses) {
        if (relay->useQuazel() || relay->useJstream())
            add(addresses, relay->seminarRelayApplicationName(), relay->cdnType());
    };
    switch (group) {
    // Only placeFormer() makes a line with this group, after it has checked that _former holds a
    // relay.
    case FormerRelay: relays = {*_former}; break;
    case CustomRelays:  // they stand in for the primary one, and at last for any
        if (relay->usePrimary() || !_line.isUsual)
            add(customRelayAddresses(), define->customRelayApplicationName(), RelayServerType::CUSTOM);
        break;
    case RecommendedEdge: addOwn({_recommendedEdge}); break;
    case Edges:
        // Without listed edges the relay's own address stands in for them; BehindEdges then stays
        // empty, so that the address isn't offered twice.
        addOwn(hasEdges ? wire::texts(define->quazelCdnAddressList()) : QStringList(relay->seminarRelayAddress()));
        break;
    case BehindEdges:
        if (hasEdges)
            add({relay->seminarRelayAddress()}, relay->applicationNameBehindEdges(), relay->cdnType());
        break;
    case Cdn:
        if (relay->useAkamai())
            add({AkamaiConfiguration::endpointAddress()}, {}, RelayServerType::AKAMAI);
        break;
    }
    return relays;
}

// Whose turn it is

void RelayOrder::refused()
{
    // Looks only at the line that is next. After a turn with the recommended edge this skips the
    // listed edges and leaves the CDN to follow.
    if (!_lines.empty() && _lines.front().isForUnreached)
        _lines.pop_front();
}

QString RelayOrder::recommendedEdge() const
{
    // Tells the edge only during the turn that offers it; in other turns it is empty even if one
    // was given.
    return std::ranges::count(_line.groups, RecommendedEdge) > 0 ? _recommendedEdge : QString();
}

/// Others follow that need not wait for the rest. Custom relays are awaited, as they have only this turn.
bool RelayOrder::isLeftAtFirstFailure() const
{
    // After a recommended edge the listed ones follow, and after the primary comes the secondary.
    // On the secondary without a recommended edge, the answer is false. usePrimary() speaks of the
    // present turn, as turnTo() has switched already.
    const bool leadsOn = !recommendedEdge().isEmpty() || configuration()->usePrimary();
    return _line.isUsual && leadsOn && std::ranges::none_of(_relays, &RelayAddress::isCustom);
}

}  // namespace aulivo
