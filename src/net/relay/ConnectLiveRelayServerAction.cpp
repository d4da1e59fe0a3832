/*
 * Connects an audience member to a relay, trying candidates until one works or the order has no
 * more. run() claims the single running slot and begin() sets up the order. goOn() takes its next
 * group, which tryRelays() probes by racing protocols, or connects to at once if it is a CDN.
 * connectTo() connects to the winner and waits for the relay's confirmation. Failures lead back to
 * goOn(), which ends the run with an event when nothing is left. Listeners may end the run too, so
 * isRunning() is asked again after they have been told.
 */
#include "net/relay/ConnectLiveRelayServerAction.h"

#include <algorithm>

#include "core/DebugTrace.h"
#include "core/postNotification.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/LiveClientEventNames.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "net/ConnectServerAction.h"
#include "net/LiveSession.h"
#include "net/ProtocolListParser.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/relay/LiveRelayConnectionManager.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

constexpr double confirmationTimeOutMs = 10'000;
const QString confirmation = u"connectResultQuazelSeminarRelay"_s;  // called by the relay, with its edge's address

struct Running {
    std::shared_ptr<ConnectLiveRelayServerAction> action;
};

// Returns the slot itself, so callers can fill or reset it. It owns the running action and is
// empty when none runs.
std::shared_ptr<ConnectLiveRelayServerAction>& running()
{
    return Singletons::get<Running>([] { return std::make_shared<Running>(); })->action;
}

std::shared_ptr<LiveRelayConfiguration> configuration()
{
    return LiveRelayConfiguration::getInstance();
}

void trace(const QString& text)
{
    DebugTrace::sendLog(u"[ConnectLiveRelayServerAction] "_s + text);
}

// Looks only at the parts between the dots, not at their number or range: "1.2" passes, "1..2"
// doesn't, because its middle part is empty.
bool isDottedNumber(const QString& address)
{
    const auto isNumber = [](const QString& part) {
        return !part.isEmpty() && std::ranges::all_of(part, [](QChar c) { return c >= u'0' && c <= u'9'; });
    };
    return std::ranges::all_of(address.split(u'.'), isNumber);
}

/// Edges of the service's own relay have names made of their addresses, so that TLS works.
QString hostOf(const QString& address)
{
    const QString format = LiveDefine::getInstance()->relayIPConvertFormat();
    if (format.isEmpty() || !configuration()->useQuazel() || !isDottedNumber(address))
        return address;
    // With the format "edge{0}.tld", "1.2" becomes "-1-2" and then "edge-1-2.tld". The dashes keep
    // that from counting as a dotted number, so a host that is already converted can pass through
    // here again unchanged.
    const QString dashed = u'-' + QString(address).replace(u'.', u'-');
    const QString host = QString(format).replace(u"{0}"_s, dashed);
    trace(u"original is "_s + address + u" override Quazel edge = "_s + host);
    return host;
}

QString describe(const ProtocolCheckActionEvent& way)
{
    return way.protocol() + u"://"_s + way.url() + u':' + way.port();
}

}  // namespace

// Beginning and ending a run

void ConnectLiveRelayServerAction::run(Cause cause, bool isEdgeFailover)
{
    // Returns without an event while another run holds the slot, before LiveDefine is set up, or
    // when the user isn't in the audience.
    if (running() || !LiveDefine::initialized() || !LiveSession::current()->myUser()->asAudience())
        return;
    running() = share(this);
    // Without a connection there is no edge to leave, and the run begins as a usual one that takes
    // any relay.
    if (cause == CAUSE_CHANGE_EDGE && LiveRelayConnectionManager::getInstance()->isConnected())
        return leaveEdge(isEdgeFailover);
    if (cause != CAUSE_CHANGE_CDN_TO_PRIMARY)
        return begin({}, cause != CAUSE_CHANGE_CDN);
    // There may be no recommended edge; the run then begins with an empty address, still with
    // takesAny false.
    const auto edge = configuration()->chooseRecommendedEdge(configuration()->cdnType());
    const QString address = edge ? edge->ip : QString();
    trace(u"It will connect by recommended-edge-IP:"_s + address);
    begin(address, false);
}

void ConnectLiveRelayServerAction::leaveEdge(bool isEdgeFailover)
{
    const auto relay = LiveRelayConnectionManager::getInstance();
    const QString presentEdge = relay->connectionProxy()->identifiedIp();
    // Only a failover or a deprecated edge counts as being sent away. Otherwise no new edge is
    // looked up, and begin() may take any.
    const bool isSentAway = isEdgeFailover || configuration()->isDeprecated(presentEdge);
    QString recommendedEdge;
    // A CDN chooses among its edges itself when it is connected again.
    if (isSentAway && !relay->usesCdnProxy()) {
        const auto edge = configuration()->chooseRecommendedEdge(configuration()->cdnType());
        // The recommended edge is the present one, so the connection stays, the streams are
        // refreshed and the run ends.
        if (edge && edge->ip == presentEdge) {
            stop();
            LiveSession::current()->startRefreshStreams();
            LiveSession::current()->submit(LiveClientEventNames::DO_NOT_EDGE_FAILOVER_TO_REFRESH, presentEdge);
            return;
        }
        if (edge) {
            recommendedEdge = edge->ip;
            trace(u"My cdn-edge-IP matches a trouble-edge-IP. It will reconnect by recommended-edge-IP:"_s + edge->ip);
        }
    }
    postNotification(SeminarSDKNotificationNames::nWillChangeRelayServer);
    relay->close();
    if (isRunning())  // who heard of the close may have left the seminar
        begin(recommendedEdge, !isSentAway);
}

void ConnectLiveRelayServerAction::begin(const QString& recommendedEdge, bool takesAny)
{
    // A new order replaces that of an earlier run. goOn() is given a failure to start with, so
    // that there can be one to report if no relay is on offer.
    _order.emplace(RelayOrder::Occasion{recommendedEdge, takesAny, _former});
    goOn(make<ConnectLiveErrorEvent>(ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_RELAY_SERVER));
}

void ConnectLiveRelayServerAction::goOn(std::shared_ptr<Event> failure)
{
    // Only failures met while the order is usual are kept, so the event at the end is the last of
    // those.
    if (_order->isUsual())
        _failure = std::move(failure);
    if (_order->next())
        return tryRelays();
    // The slot is freed before the event, so a listener can start a new run at once.
    stop();
    dispatchEvent(std::exchange(_failure, nullptr));
}

bool ConnectLiveRelayServerAction::isRunning() const
{
    return running().get() == this;
}

void ConnectLiveRelayServerAction::stop()
{
    // Only the holder empties the slot, so an action that has already ended can't cut off the run
    // of another.
    if (isRunning())
        running().reset();
}

void ConnectLiveRelayServerAction::destroy()
{
    // stop() may let go of the last owner; this reference keeps the object alive to the end of the
    // method.
    const auto self = share(this);
    _checks.clear();
    _connecting.reset();
    Schedule::instance().cancel(std::exchange(_confirmationTimeOut, 0));
    LiveRelayConnectionManager::getInstance()->removeCallHandler(confirmation,
                                                                 {this, &ConnectLiveRelayServerAction::confirmed});
    stop();
}

void ConnectLiveRelayServerAction::destroyRunning()
{
    if (const auto action = running())
        action->destroy();
}

bool ConnectLiveRelayServerAction::isAnyRunning()
{
    return running() != nullptr;
}

// Which relays answer

void ConnectLiveRelayServerAction::tryRelays()
{
    _failureCount = 0;
    _reachedRelays.clear();
    _checks.clear();
    // Only the first relay is looked at: if it is a CDN, it is connected to without a probe and
    // the rest of the group is passed over.
    if (_order->relays().front().isCdn())
        return connectToCdn(_order->relays().front());

    for (const RelayAddress& relay : _order->relays())
        check(relay);
    // A relay goes either into _checks or into _reachedRelays, so with no checks the fastest one
    // has a value.
    if (_checks.empty())
        return connectTo(*fastestReached());
    // Races start only when the list is complete, because checkFailed() compares the number of
    // failures with its size.
    for (const Check& check : _checks)
        check.race->run();
}

void ConnectLiveRelayServerAction::check(const RelayAddress& relay)
{
    const auto known = std::ranges::find(_reached, relay.address, [](const Reached& way) { return way->url(); });
    if (known != _reached.end()) {
        _reachedRelays.push_back({relay, *known});
        return;
    }
    const auto define = LiveDefine::getInstance();
    // useQuazel() gets the full list. Others get the short one, and useJstream() takes the 443
    // entry out of it.
    const auto ways = ProtocolListParser::getProtocolTypeList(define->protocolList(), !configuration()->useQuazel(),
                                                              !configuration()->useJstream());
    // An empty address stands for the seminar's own relay.
    const QString host = hostOf(relay.address.isEmpty() ? configuration()->seminarRelayAddress() : relay.address);
    const auto race = make<ProtocolCheckAction>(host, define->seminarId(), ways);
    race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_FIX,
                           {this, &ConnectLiveRelayServerAction::checkSucceeded});
    race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_ERROR,
                           {this, &ConnectLiveRelayServerAction::checkFailed});
    _checks.push_back({relay, race});
}

std::optional<ConnectLiveRelayServerAction::Winner> ConnectLiveRelayServerAction::fastestReached() const
{
    const auto fastest =
        std::ranges::min_element(_reachedRelays, {}, [](const Winner& other) { return other.way->connectTime(); });
    // Of equal times the first relay wins.
    return fastest == _reachedRelays.end() ? std::nullopt : std::optional(*fastest);
}

void ConnectLiveRelayServerAction::checkSucceeded(ProtocolCheckActionEvent& event)
{
    // A race that is no longer listed has been decided or given up, so its late result is ignored.
    const auto found = std::ranges::find(_checks, event.target(), &Check::race);
    if (found == _checks.end())
        return;
    // Copied before clear(), which destroys the entry that was found.
    Winner winner = {found->relay, share(&event)};
    _checks.clear();
    // The first answer can still lose to a relay reached before: 80 ms there beats 120 ms here. On
    // a tie the new one stays.
    if (const auto reached = fastestReached(); reached && reached->way->connectTime() < event.connectTime()) {
        trace(u"%1 is faster than %2. time:%3 < %4"_s.arg(describe(*reached->way), describe(event))
                  .arg(reached->way->connectTime())
                  .arg(event.connectTime()));
        winner = *reached;
    }
    connectTo(winner);
}

void ConnectLiveRelayServerAction::checkFailed(ProtocolCheckActionEvent& event)
{
    const auto found = std::ranges::find(_checks, event.target(), &Check::race);
    if (found == _checks.end())
        return;
    trace(u"didCheckProtocolToRelayServerError"_s + event.url());
    _order->setTried(found->relay);
    // Some orders give up the whole group at its first failure, without waiting for the other
    // races.
    if (_order->isLeftAtFirstFailure())
        return noneAnswers();
    // Failed races stay in the list, so its size is the number started: of three, the first two
    // failures wait and the third moves on.
    if (++_failureCount < _checks.size())
        return;
    if (const auto reached = fastestReached())
        return connectTo(*reached);
    noneAnswers();
}

void ConnectLiveRelayServerAction::noneAnswers()
{
    // With the list empty, whatever the races still report is ignored.
    _checks.clear();
    goOn(make<ConnectLiveErrorEvent>(ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_RELAY_SERVER));
}

// The connection

void ConnectLiveRelayServerAction::connectTo(const Winner& winner)
{
    const auto define = LiveDefine::getInstance();
    const QString host = hostOf(winner.way->url());
    if (winner.relay.isCustom())
        configuration()->setCustomRelay(host);

    dispatchEvent(make<ConnectLiveEvent>(ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER));
    postNotification(SeminarSDKNotificationNames::nDidCheckProtocolToChangeRelayServer);
    // A listener to either announcement may have ended the run, and then no connection must be
    // made.
    if (!isRunning())
        return;
    const Value limits = Value::record({{u"maxQueueBytes"_s, define->quazelRelayMaxQueueBytesThreshold()},
                                        {u"alertQueueBytes"_s, define->quazelRelayAlertQueueBytesThreshold()}});
    connect(winner.relay, winner.way->winner().uri(host, winner.relay.application, define->seminarId()),
            {LiveRelayConfiguration::cdnOriginPath(), host, define->seminarUserID(), define->quazelRelayAmfUrl(),
             u"FlashGateway"_s, limits});

    // The relay accepts first and then looks for an edge: only its own word counts.
    const auto relay = LiveRelayConnectionManager::getInstance();
    const ConnectionProxy::CallHandler handler = {this, &ConnectLiveRelayServerAction::confirmed};
    // Removed first, so that a second attempt doesn't register the handler twice.
    relay->removeCallHandler(confirmation, handler);
    relay->addCallHandler(confirmation, handler);
    LiveSession::current()->relayWillConnect();
    // Set after connect(), which cancels the timeout that is pending.
    _confirmationTimeOut = Schedule::instance().after(
        confirmationTimeOutMs, Callback<void()>(this, &ConnectLiveRelayServerAction::notConfirmed));
}

void ConnectLiveRelayServerAction::connectToCdn(const RelayAddress& cdn)
{
    // No confirmation is awaited from a CDN: DID_CONNECT alone counts as success.
    connect(cdn, cdn.address, {});
    _connecting->addEventListener(ConnectionManagerEvent::DID_CONNECT,
                                  {this, &ConnectLiveRelayServerAction::succeeded});
}

void ConnectLiveRelayServerAction::connect(const RelayAddress& relay, const QString& uri, std::vector<Value> arguments)
{
    trace(u"connect to cdn:"_s + uri);
    // Kept for succeeded(), which records it as the serving relay.
    _present = relay;
    _order->setTried(relay);
    const auto manager = LiveRelayConnectionManager::getInstance();
    if (relay.isCdn() && !manager->usesCdnProxy())
        manager->switchToAkamaiCdn();
    else if (!relay.isCdn() && manager->usesCdnProxy())
        manager->switchToNonAkamaiCdn();
    // A timeout left over from the previous attempt would otherwise fail this one.
    Schedule::instance().cancel(std::exchange(_confirmationTimeOut, 0));
    _connecting = make<ConnectServerAction>();
    _connecting->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR,
                                  {this, &ConnectLiveRelayServerAction::connectFailed});
    _connecting->connect(ConnectionType::RELAY, uri, std::move(arguments));
}

void ConnectLiveRelayServerAction::confirmed(const std::vector<Value>& arguments)
{
    const auto relay = LiveRelayConnectionManager::getInstance();
    // One confirmation is enough; connectTo() registers the handler again for the next attempt.
    relay->removeCallHandler(confirmation, {this, &ConnectLiveRelayServerAction::confirmed});
    const Value edge = arguments.empty() ? Value() : arguments.front()[0];
    // leaveEdge() reads this later to see whether the edge is deprecated. If the relay names none,
    // the empty string clears the address of an earlier edge.
    relay->connectionProxy()->setIdentifiedIp(edge.isNothing() ? QString() : edge.toText());
    succeeded();
}

void ConnectLiveRelayServerAction::succeeded()
{
    Schedule::instance().cancel(std::exchange(_confirmationTimeOut, 0));
    // _connecting doubles as the sign that a result is awaited. failed() and destroy() clear it,
    // so a success that comes after them goes no further than the log.
    const bool isAwaited = std::exchange(_connecting, nullptr) != nullptr;
    if (LiveSession::current()->logined())
        LiveSession::current()->sendRelayServerLog(configuration()->cdnType());
    if (!isRunning() || !isAwaited)  // the word came too late
        return;
    trace(u"completeConnectRelay"_s);
    configuration()->setServing(_present);
    stop();
    postNotification(SeminarSDKNotificationNames::nDidChangeRelayServer);
    dispatchEvent(make<ConnectionManagerEvent>(ConnectionManagerEvent::DID_CONNECT));
}

// Ten seconds without the relay's word count as a failed connection, so the order moves on.
void ConnectLiveRelayServerAction::notConfirmed()
{
    trace(u"Failed(timeout) retrieving edge-IP."_s);
    LiveSession::current()->submit(LiveClientEventNames::WARNING_TIMEOUT_RETRIEVING_EDGE_IP, _order->recommendedEdge());
    failed(LiveServerConnectionErrorReason::ERROR_FAILED_CONNECT_RESULT);
}

void ConnectLiveRelayServerAction::connectFailed(ConnectionManagerEvent& event)
{
    failed(event.reason());
}

void ConnectLiveRelayServerAction::failed(std::uint32_t reason)
{
    trace(u"didConnectToRelayServerError"_s);
    Schedule::instance().cancel(std::exchange(_confirmationTimeOut, 0));
    _connecting.reset();
    // The order learns of the refusal before goOn() asks it for the next group.
    _order->refused();
    goOn(make<ConnectionManagerEvent>(ConnectionManagerEvent::CONNECTION_ERROR, reason));
}

}  // namespace aulivo
