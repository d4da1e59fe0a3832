/*
 * Splits a connection's address into its parts and fills in the usual port when it names none.
 */
#include "runtime/rtmp/RtmpAddress.h"

#include <QUrl>

namespace aulivo {
namespace {

int usualPort(const QString& protocol)
{
    constexpr int http = 80;
    constexpr int https = 443;
    constexpr int rtmp = 1935;
    return protocol == u"rtmpt" ? http : protocol == u"rtmps" ? https : rtmp;
}

}  // namespace

std::optional<RtmpAddress> RtmpAddress::parse(const QString& uri)
{
    const QUrl url(uri);
    if (url.scheme().isEmpty() || url.host().isEmpty())
        return std::nullopt;
    const int behindHost = 3;
    return RtmpAddress{url.scheme(), url.host(), url.port(usualPort(url.scheme())), uri.section(u'/', behindHost)};
}

}  // namespace aulivo
