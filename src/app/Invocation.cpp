/*
 * Splits a decoded invocation text at its first "?" into a type and a table of settings, and gives
 * back an empty Invocation when either the type or a named gateway is refused.
 */
#include "app/Invocation.h"

#include <QUrl>

#include "app/InvokeType.h"

namespace aulivo {
namespace {

QHash<QString, QString> readQuery(const QString& text)
{
    QHash<QString, QString> values;
    const QString query = text.section(u'?', 1, 1);
    if (!query.contains(u'='))
        return values;
    const QStringList pairs = query.indexOf(u'&', 1) > 0 ? query.split(u'&') : QStringList(query);
    // A value ends at a second "=", so "a=b=c" stores b under a; a key that comes twice keeps its
    // last value.
    for (const QString& pair : pairs)
        values.insert(pair.section(u'=', 0, 0), pair.section(u'=', 1, 1));
    return values;
}

/// Name, password and answers go to this address: only a web server may get them.
bool isGateway(const QString& address)
{
    const QUrl url(address);
    return (url.scheme() == u"http" || url.scheme() == u"https") && !url.host().isEmpty();
}

}  // namespace

Invocation Invocation::parse(const QString& text)
{
    const QString decoded = QUrl::fromPercentEncoding(text.toUtf8());
    const QHash<QString, QString> query = readQuery(decoded);
    const QString address = decoded.section(u'?', 0, 0);
    const QString type = address.mid(address.lastIndexOf(u"://"_s) < 0 ? 0 : address.lastIndexOf(u"://"_s) + 3);
    const QString amfUrl = query.value("amfUrl");
    // A missing amfUrl passes, but one that is present and empty is refused.
    if (!InvokeType::isExistType(type) || (query.contains("amfUrl") && !isGateway(amfUrl)))
        return {};
    return {type, amfUrl, query.value("session_key"), query.value("autorun") == u"1"};
}

}  // namespace aulivo
