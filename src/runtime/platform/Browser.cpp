#include "runtime/platform/Browser.h"

#include <QDebug>
#include <QDesktopServices>
#include <QUrl>

namespace aulivo::browser {
namespace {

std::function<bool(const QString&)>& opener()
{
    static std::function<bool(const QString&)> current;
    return current;
}

}  // namespace

bool open(const QString& address, const QStringList& otherSchemes)
{
    const QUrl url(address.trimmed(), QUrl::TolerantMode);
    const QString scheme = url.scheme();
    const bool isWeb = (scheme == u"http" || scheme == u"https") && !url.host().isEmpty();
    if (!url.isValid() || !(isWeb || otherSchemes.contains(scheme))) {
        qWarning().noquote() << "[browser] refused an address of scheme" << scheme;
        return false;
    }
    return opener() ? opener()(url.toString(QUrl::FullyEncoded)) : QDesktopServices::openUrl(url);
}

void setOpener(std::function<bool(const QString& address)> newOpener)
{
    opener() = std::move(newOpener);
}

}  // namespace aulivo::browser
