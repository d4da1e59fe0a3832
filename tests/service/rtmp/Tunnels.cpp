/*
 * Turns a series of HTTP requests into one link. "/open/" creates the session and hands its link
 * to the server; "/send/" and "/idle/" then carry bytes both ways, and "/close/" ends it. Each
 * request that finds its session restarts the time-out, which ends the session like a close.
 */
#include "service/rtmp/Tunnels.h"

namespace aulivo::service {
namespace {

constexpr double sessionTimeOutMs = 120'000;  // networks may be silent for longer than a minute
constexpr char pollingInterval = 1;

HttpResponse answer(const QByteArray& body)
{
    return {.body = body, .type = "application/x-fcs"};
}

QString sessionOf(const HttpRequest& request)
{
    // In "/send/7/3" the part before the first slash is empty, so "7" is the session and "3" the
    // request's number.
    return request.path.section(u'/', 2, 2);
}

int numberOf(const HttpRequest& request)
{
    return request.path.section(u'/', 3, 3).toInt();
}

}  // namespace

Tunnels::Tunnels(HttpSite& site, Listener::Accept accept) : _accept(std::move(accept))
{
    site.set("/open/", [this](const HttpRequest&) { return open(); });
    site.set("/send/", std::bind_front(&Tunnels::exchange, this));
    site.set("/idle/", std::bind_front(&Tunnels::exchange, this));
    site.set("/close/", std::bind_front(&Tunnels::close, this));
}

Tunnels::~Tunnels()
{
    // The timers call back into this object and must not outlast it.
    for (const auto& [id, session] : _sessions)
        Schedule::instance().cancel(session.timeOut);
}

HttpResponse Tunnels::open()
{
    const auto id = QString::number(++_lastId);
    const auto link = make<TunnelLink>();
    _sessions[id].link = link;
    awaitNextRequest(id);
    // The session is already stored and timed when the server first sees the link.
    _accept(link);
    return answer(id.toUtf8() + '\n');
}

HttpResponse Tunnels::exchange(const HttpRequest& request)
{
    const auto id = sessionOf(request);
    const auto found = _sessions.find(id);
    if (found == _sessions.end())
        return HttpResponse::error(404);
    awaitNextRequest(id);
    const auto link = found->second.link;
    if (link->dropsPackets())
        return {.never = true};
    if (numberOf(request) != found->second.nextNumber++)  // some servers wait for those between, and so for ever
        return {.never = true};
    // An idle request brings no bytes, but still lets the link act and fetches what is waiting.
    link->receive(request.path.startsWith(u"/send/"_s) ? request.body : QByteArray());
    // A finished link still delivers its remaining bytes here; the request after that gets the
    // 404.
    if (!link->isFinished())
        return answer(pollingInterval + link->fetch());
    end(id);
    return HttpResponse::error(404);
}

HttpResponse Tunnels::close(const HttpRequest& request)
{
    end(sessionOf(request));
    return answer(QByteArray(1, pollingInterval));
}

void Tunnels::end(const QString& id)
{
    // Taken out of the map first, so that ending a session twice, or one that is unknown, does
    // nothing.
    const auto session = _sessions.extract(id);
    if (!session)
        return;
    Schedule::instance().cancel(session.mapped().timeOut);
    session.mapped().link->end();
}

void Tunnels::awaitNextRequest(const QString& id)
{
    auto& timeOut = _sessions[id].timeOut;
    Schedule::instance().cancel(timeOut);
    timeOut = Schedule::instance().after(sessionTimeOutMs, [this, id] { end(id); });
}

}  // namespace aulivo::service
