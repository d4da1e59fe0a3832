/*
 * Keeps the signs that speak against the user's being in front of the client, and tells of each
 * change. Session and window focus report through `set`; use of the window goes through
 * `windowIsUsed`, which makes the window count as seen until a sign changes.
 */
#include "runtime/platform/Presence.h"

#include <QDBusConnection>
#include <QGuiApplication>

#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/SessionWatch.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

/// What was pressed just before the lock may be heard after it.
constexpr double lateMs = 2000;

}  // namespace

Presence::Presence(Key key) : Singleton(key) {}

Presence::~Presence() = default;

bool Presence::isSomebodyThere() const
{
    return !has(Sign::Locked) && !has(Sign::Asleep) && !has(Sign::Elsewhere);
}

void Presence::set(Sign sign, bool isThere)
{
    // Ahead of the check below: a repeated "locked" tells nobody, but starts the wait of `lateMs`
    // again.
    if (sign == Sign::Locked && isThere)
        _lockedAt = clock::now();
    if (has(sign) == isThere)
        return;
    if (isThere)
        _signs.insert(sign);
    else
        _signs.erase(sign);
    _isWindowUsed = false;
    dispatchEvent(changed);
}

// With a lock at 10,000 ms, a key at 11,500 leaves it in place; one at 12,500 lifts it.
void Presence::windowIsUsed()
{
    // A real lock takes all that is pressed
    if (has(Sign::Locked) && clock::now() - _lockedAt > lateMs)
        set(Sign::Locked, false);
    // Asked after the lock is lifted, which has told of itself: a second event comes only if
    // another sign still hides the window.
    const bool wasSeen = isWindowSeen();
    _isWindowUsed = true;
    if (!wasSeen)
        dispatchEvent(changed);
}

void Presence::followSession()
{
    _session =
        make<SessionWatch>(QDBusConnection::sessionBus(), QDBusConnection::systemBus(), Callback<void()>(this, [this] {
                               set(Sign::Locked, _session->isLocked());  // first: who wakes it up locked isn't back
                               set(Sign::Asleep, _session->isAsleep());
                           }));
}

void Presence::followWindowFocus()
{
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, qGuiApp,
                     [weak = std::weak_ptr(share(this))](Qt::ApplicationState state) {
                         UncaughtErrors::guard([&] {
                             if (const auto self = weak.lock())
                                 self->set(Sign::Elsewhere, state != Qt::ApplicationActive);
                         });
                     });
}

}  // namespace aulivo
