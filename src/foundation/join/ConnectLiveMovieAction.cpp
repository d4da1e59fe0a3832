/*
 * Works through a list of ways to the movie server until one connects or each has been tried once.
 * connect() tries the front of _ways, and the outcome comes as DID_CONNECT, CONNECTION_ERROR or a
 * timeout from _patience. failed() moves the front to the back and lets _retry start the next
 * attempt. connected() leaves the list as it is, so the next run begins with the way that worked.
 */
#include "foundation/join/ConnectLiveMovieAction.h"

#include "core/DebugTrace.h"
#include "core/postNotification.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "net/ProtocolListParser.h"

namespace aulivo {
namespace {

using Notices = SeminarSDKNotificationNames;

double heardAtMs()
{
    return LiveServerConnectionManager::movie()->connectionProxy()->netConnection()->lookWhenHeard();
}

}  // namespace

void ConnectLiveMovieAction::initialize()
{
    _connector->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &ConnectLiveMovieAction::connected});
    _connector->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR,
                                 {this, [this](ConnectionManagerEvent& event) { failed(event.reason()); }});
    _patience = make<Patience>(Patience::Limits{TIMEOUT_MILLISEC, TIMEOUT_MILLISEC}, heardAtMs);
    _patience->addEventListener(Patience::lost, {this, &ConnectLiveMovieAction::timedOut});
    _retry->addEventListener(Timer::timer, {this, &ConnectLiveMovieAction::connect});
}

void ConnectLiveMovieAction::run()
{
    if (_running)
        return;
    _running = true;
    constexpr bool onlyOfRelays = true;
    // Filled only while empty, so that the order left by the last run is kept.
    if (_ways.empty())
        _ways = ProtocolListParser::getProtocolTypeList(LiveDefine::getInstance()->protocolList(), onlyOfRelays);
    _untried = _ways.size();
    connect();
}

void ConnectLiveMovieAction::destroy()
{
    _running = false;
    _connector->destroy();
    _patience->stop();
    _retry->stop();
}

void ConnectLiveMovieAction::connect()
{
    postNotification(Notices::nWillStartConnectLiveMovieServerAction, share(this));
    const auto define = LiveDefine::getInstance();
    const QString uri =
        _ways.front().uri(define->movieFmsAddress(), define->movieApplicationName(), define->movieInstanceName());
    DebugTrace::sendLog(u"[ConnectLiveMovieAction] serverURL="_s + uri);
    // Comes before connect(): if that failed at once, failed() would stop the waiting, and a later
    // ask() would start it again for an attempt already over.
    _patience->ask();
    _connector->connect(ConnectionType::MOVIE, uri, {nullptr, true});
}

void ConnectLiveMovieAction::connected()
{
    destroy();
    dispatchEvent(make<ConnectLiveEvent>(ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_MOVIE_SERVER));
    postNotification(Notices::nDidConnectToMovieServer, share(this));
    postNotification(Notices::nDidEndConnectLiveMovieServerAction, MyUserData::getInstance()->pid);
}

void ConnectLiveMovieAction::timedOut()
{
    _connector->destroy();
    LiveServerConnectionManager::movie()->close();
    // No event brings a reason here, so 0 is passed.
    failed(0);
}

void ConnectLiveMovieAction::failed(std::uint32_t reason)
{
    _patience->stop();
    // With ways A, B, C, a failure of A gives B, C, A, and _untried goes from 3 to 2. After three
    // failures the list is back in its first order and _untried is 0, which ends the run.
    std::ranges::rotate(_ways, _ways.begin() + 1);
    if (--_untried > 0)
        return _retry->restart();
    // Cleared before anyone is told, since run() does nothing while it is set.
    _running = false;
    dispatchEvent(make<ConnectLiveErrorEvent>(ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_MOVIE_SERVER, reason));
    postNotification(Notices::nDidErrorConnectToMovieServer, reason);
}

}  // namespace aulivo
