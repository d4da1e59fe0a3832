/*
 * Gives a user a seminar with its own servers: logs in through the settings, cuts and restores the
 * network, and opens recordings and documents. A loss works on two sides, on the hosts that can be
 * reached and on the links that already stand. Contents are opened by an invocation from the
 * gateway, then described, then started; `enter` goes this whole way.
 */
#include "walk/Guest.h"

#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/rtmp/RtmpAddress.h"
#include "screens/contents/ContentsDescriptionScreen.h"
#include "screens/contents/DocumentScreen.h"
#include "screens/contents/OndemandScreen.h"
#include "service/contents/Shelf.h"
#include "skins/SkinConst.h"
#include "support/Usage.h"
#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

constexpr const char* servers[] = {"center", "whiteboard", "relay", "cdn", "movie", "recordings"};

}  // namespace

// The key chooses the type: none is the live seminar, one that ends with "document" a whiteboard,
// any other, such as "recording", an ondemand one.
QString Guest::invocation(const QString& key)
{
    const QString type = key.isEmpty()                 ? u"liveinfo"_s
                         : key.endsWith(u"document"_s) ? u"whiteboardinfo"_s
                                                       : u"ondemandinfo"_s;
    return seminar.gateway().invocation(type, key);
}

// The server comes first, since the account is to be checked by this seminar's gateway.
void Guest::login(const service::Account& account)
{
    openSettings(0);
    type(seminar.gateway().address());
    openSettings(1);
    enterAccount(account.id, account.password);
    await("the login", [] { return Aulivo::rootScreen()->services().isLoggedIn(); });
    letPass(200);
    closeWindows();
}

// Marking the hosts isn't enough: links that stand have to be silenced one by one.
void Guest::loseNetwork()
{
    _lostNetworkMs = Schedule::instance().now();
    _hosts.areAllUnreachable = true;
    for (const char* name : servers) {
        for (const auto& peer : seminar.server().application(name).clients())
            peer->link().fallSilent();
    }
}

// Hosts can be reached at once, but old links stay silent for as long again as the loss lasted:
// lost at 10 s and found at 14 s, they speak at 18 s.
void Guest::findNetwork()
{
    _hosts.areAllUnreachable = false;
    Schedule::instance().after(Schedule::instance().now() - _lostNetworkMs, [this] {
        for (const char* name : servers) {
            for (const auto& peer : seminar.server().application(name).clients())
                peer->link().speakAgain();
        }
    });
}

// Takes the server's latest client, so there has to be one. Just the host and port it used are
// blocked, in place of those blocked before.
void Guest::loseWayTo(const QString& server)
{
    const auto peer = seminar.server().application(server).clients().back();
    const auto address = RtmpAddress::parse(peer->connectRecord()["tcUrl"].toText());
    _hosts.unreachable = {address->host + u':' + QString::number(address->port)};
    peer->link().fallSilent();
}

// Blocks a host without regard to the port and silences the links of clients that connected
// through it.
void Guest::loseHost(const QString& address)
{
    _hosts.unreachable = {address};
    for (const char* name : servers) {
        for (const auto& peer : seminar.server().application(name).clients()) {
            if (RtmpAddress::parse(peer->connectRecord()["tcUrl"].toText())->host == address)
                peer->link().fallSilent();
        }
    }
}

// Recordings and documents

void Guest::fillShelf()
{
    service::shelf::fill(seminar.library());
    await("the streams", [this] { return seminar.library().areStreamsReady(); });
}

void Guest::openContent(const QString& key)
{
    Client::open(invocation(key));
}

void Guest::start()
{
    await("the description", [this] { return isDescribed(); });
    tap(SkinConst::DetailViewingButtonSkin());
}

void Guest::enter(const QString& key)
{
    openContent(key);
    start();
    await("the room", [this] { return isInRoom(); });
}

bool Guest::isDescribed() const
{
    return isAt<ContentsDescriptionScreen>();
}

bool Guest::isInRoom() const
{
    // A document counts as soon as it is shown, a recording only once its timeline plays.
    return isAt<DocumentScreen>() || (isAt<OndemandScreen>() && OndemandTimelineManager::getInstance()->isPlaying());
}

// Measures from the eleventh visit on, after a pause in which the earlier ones can wind up. The 90
// visits left may add 90 * 4096 = 368,640 bytes in all. The server's history is off, as it would
// grow with the visits.
void Guest::expectNothingLeftBy(const std::function<void(int visit)>& visit)
{
    constexpr int visits = 100;
    constexpr int first = 10;  // they fill caches
    std::optional<Usage> before;
    seminar.server().setKeepsHistory(false);
    for (int i = 0; i < visits; ++i) {
        if (i == first) {
            letPass(1500);
            before.emplace();
        }
        visit(i);
    }
    letPass(1500);
    constexpr std::size_t perVisit = 4096;
    constexpr int keptConnection = 2;  // both ends of one that waits for the next call to the gateway
    before->expectNoGrowth((visits - first) * perVisit, keptConnection);
}

}  // namespace aulivo::testing
