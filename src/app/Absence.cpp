/*
 * Turns the signs of presence into two pairs of events: whether somebody is there, and whether the
 * client is in the background. Changes of Presence and calls of begin() both lead to update(),
 * which compares the new state with the stored one and dispatches only differences. Pursuits are
 * held by weak pointers, so one ends when its last holder lets go.
 */
#include "app/Absence.h"

#include <QDBusConnection>

#include "core/DeviceTypeUtils.h"
#include "runtime/platform/KeepAwake.h"
#include "runtime/platform/Presence.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

using Sign = Presence::Sign;

Absence::Absence(Key key) : Singleton(key) {}

Absence::~Absence() = default;

void Absence::initialize()
{
    EventSource::initialize();
    Presence::getInstance()->follow({Presence::changed}, this, &Absence::update);
}

std::shared_ptr<void> Absence::begin(Pursuit pursuit)
{
    auto& held = _pursuits[pursuit];
    // Holders of the same pursuit share one token; a new one is made only when the last is gone.
    const std::shared_ptr<void> begun = held.expired() ? std::make_shared<char>() : held.lock();
    held = begun;
    // What begins behind a locked screen is still being made: it can't leave at once
    Schedule::instance().after(0, Callback<void()>(this, &Absence::update));
    return begun;
}

void Absence::keepAwake()
{
    _keepAwake = make<KeepAwake>(QDBusConnection::sessionBus());
    if (!_isUnattended)
        _keepAwake->begin();
}

bool Absence::leadsToBackground() const
{
    const auto presence = Presence::getInstance();
    if (presence->has(Sign::Asleep) || presence->has(Sign::Elsewhere))
        return true;
    const bool isPhone = DeviceTypeUtils::isSmartPhone();
    return presence->has(Sign::Locked) && (isPhone || isUnderWay(Pursuit::OwnTurn) || isUnderWay(Pursuit::Recording));
}

void Absence::update()
{
    const bool isUnattended = !Presence::getInstance()->isSomebodyThere();
    // Once in the background, it stays there until somebody returns: if a recording on a locked
    // desktop has led there, its end changes nothing.
    const bool isInBackground = isUnattended && (_isInBackground || leadsToBackground());
    // Stored before the dispatch, so listeners that ask isUnattended() get the new answer.
    if (std::exchange(_isUnattended, isUnattended) != isUnattended) {
        if (_keepAwake && isUnattended)
            _keepAwake->end();  // a locked screen may go dark
        else if (_keepAwake)
            _keepAwake->begin();
        dispatchEvent(isUnattended ? userLeft : userReturned);
    }
    if (std::exchange(_isInBackground, isInBackground) != isInBackground)
        dispatchEvent(isInBackground ? deactivate : activate);
}

}  // namespace aulivo
