/*
 * Answers the web calls with which a client turns a typed key or a stored content into an
 * invocation address. Each address made carries a new session number, and the list of sessions
 * remembers which public key it was made for. When a later request brings that session key along,
 * contentOfRequest finds the public key again.
 */
#include "service/seminar/Gateway.h"

namespace aulivo::service {
namespace {

// These numbers go to the client as "code", so their values are part of the answer's format.
enum Code { Success = 0, Before = 1, After = 2, NotExist = 3, IpRestricted = 4 };

// The start of the key decides: "recording5" gives ondemandinfo, "document5" whiteboardinfo, and
// any other key liveinfo.
QString typeOf(const QString& publicKey)
{
    if (publicKey.startsWith(u"recording"))
        return u"ondemandinfo"_s;
    return publicKey.startsWith(u"document") ? u"whiteboardinfo"_s : u"liveinfo"_s;
}

}  // namespace

Gateway::Gateway(HttpSite& site, QString address) : _site(site), _address(std::move(address))
{
    site.setMethod("FlashGateway.getMobileLiveUriByPassCode",
                   [this](const auto& arguments) { return answerKey(arguments.at(0).toText()); });
    site.setMethod("FlashGateway.getSessionKey", [this](const auto& arguments) {
        return answerContent(arguments.at(0).toText(), arguments.at(1).toText());
    });
    for (const QString& report : {u"submitResearchReply"_s, u"deleteCabinetFile"_s, u"alertSeminarApplication"_s})
        site.setMethod(u"FlashGateway."_s + report, [](const auto&) { return nullptr; });
    site.setMethod("FlashGateway.getMobileVersion", [](const auto&) {
        return Value::record({{"google", "market://details?id=aulivo"},
                              {"apple", "itms-apps://aulivo"},
                              {"warn", "1.20.0"},
                              {"must", "1.10.0"}});
    });
}

// The key is appended before the size is read, so numbering starts at session1. Entries must never
// be removed or reordered, or addresses already given out would lead to other contents. Only
// checkerinfo gets the bare address, without the path /amf/live.
QString Gateway::invocation(const QString& type, const QString& publicKey)
{
    const QString gateway = type == u"checkerinfo" ? _address : _address + u"/amf/live"_s;
    _sessions.append(publicKey);
    return u"quazel-seminar2://%1?amfUrl=%2&session_key=session%3"_s.arg(type, gateway).arg(_sessions.size());
}

// For "session3", cutting off the seven letters leaves 3, and index 2 is the third key. A missing
// or unreadable number becomes 0 and so index -1, for which value() returns an empty string.
QString Gateway::contentOfRequest() const
{
    const QString session = _site.current().query.queryItemValue("session_key");
    return _sessions.value(session.mid(int(qstrlen("session"))).toInt() - 1);
}

// Only the open key makes a session. The others get a code, and the one for a seminar that hasn't
// begun also gets its title and times.
Value Gateway::answerKey(const QString& key)
{
    if (key == Keys::open)
        return Value::record({{"code", Success}, {"uri", invocation("liveinfo")}});
    if (key == Keys::notBegun)
        return Value::record({{"code", Before},
                              {"title", "How we build a seminar client"},
                              {"seminarStartedAt", "2027-01-15 19:00:00"},
                              {"seminarEndedAt", "2027-01-15 20:30:00"},
                              {"seminarCurtainedAt", "2027-01-15 18:45:00"},
                              {"seminarTimeZoneLabel", "+9:00"}});
    if (key == Keys::ended)
        return Value::record({{"code", After}});
    return Value::record({{"code", key == Keys::addressRefused ? IpRestricted : NotExist}});
}

// A type that the caller gives wins over the one derived from the key. The withdrawn content is
// turned away before a session is made for it.
Value Gateway::answerContent(const QString& publicKey, const QString& type)
{
    if (publicKey == u"withdrawn")
        return Value::record({{"code", NotExist}});
    const QString itsType = type.isEmpty() ? typeOf(publicKey) : type;
    return Value::record({{"code", Success}, {"uri", invocation(itsType, publicKey)}});
}

}  // namespace aulivo::service
