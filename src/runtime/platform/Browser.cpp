/*
 * Checks addresses and hands them to the desktop's programs. An address is parsed, its scheme
 * compared with what the caller allows, and only then passed to the replaced opener or to the
 * desktop. Schemes other than web ones are first looked up with xdg-mime, which blocks the caller
 * meanwhile.
 */
#include "runtime/platform/Browser.h"

#include <QDebug>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QProcess>
#include <QUrl>

#include "runtime/platform/WaylandFront.h"

namespace aulivo::browser {
namespace {

std::function<bool(const QString&)>& opener()
{
    static std::function<bool(const QString&)> current;
    return current;
}

QUrl read(const QString& address)
{
    return {address.trimmed(), QUrl::TolerantMode};
}

/// Desktops take every address and stay silent when they know no program for it, so they are asked ahead.
bool hasProgramFor(const QString& scheme)
{
    constexpr int patienceMs = 2000;
    QProcess desktop;
    // The scheme travels as part of one argument, without a shell that could interpret it.
    desktop.start(u"xdg-mime"_s, {u"query"_s, u"default"_s, u"x-scheme-handler/"_s + scheme});
    const bool hasAnswered =
        desktop.waitForFinished(patienceMs) && desktop.exitStatus() == QProcess::NormalExit && desktop.exitCode() == 0;
    // Only a successful but empty answer means no. If the tool is missing, fails or takes longer
    // than 2000 ms, the address is tried anyway.
    return !hasAnswered || !desktop.readAllStandardOutput().trimmed().isEmpty();
}

/// The program that takes it comes to the front, where the user waits for it.
bool handOn(const QUrl& url)
{
    waylandFront::findLeave(QGuiApplication::focusWindow());
    const bool isTaken = QDesktopServices::openUrl(url);
    // The variable must not outlast the launch, or programs started later would inherit it.
    qunsetenv(waylandFront::leaveName);
    return isTaken;
}

}  // namespace

bool isWebAddress(const QString& address)
{
    const QUrl url = read(address);
    return (url.scheme() == u"http" || url.scheme() == u"https") && !url.host().isEmpty();
}

QString webAddress(const QString& address)
{
    return isWebAddress(address) ? read(address).toString(QUrl::FullyEncoded) : QString();
}

bool open(const QString& address, const QStringList& otherSchemes)
{
    const QUrl url = read(address);
    const QString scheme = url.scheme();
    const bool isWeb = isWebAddress(address);
    // The comparison is case-sensitive and the parsed scheme is lowercase, so callers must name
    // theirs in lowercase: "mailto", not "MailTo".
    if (!url.isValid() || !(isWeb || otherSchemes.contains(scheme))) {
        qWarning().noquote() << "[browser] refused an address of scheme" << scheme;
        return false;
    }
    // Comes after the refusals, so a replaced opener sees only permitted addresses, and before the
    // question to the desktop, which it thus never needs.
    if (opener())
        return opener()(url.toString(QUrl::FullyEncoded));
    return (isWeb || hasProgramFor(scheme)) && handOn(url);
}

void setOpener(std::function<bool(const QString& address)> newOpener)
{
    opener() = std::move(newOpener);
}

}  // namespace aulivo::browser
