#include "runtime/platform/ProcessEvents.h"

#include <QDBusConnection>
#include <QGuiApplication>

#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/KeepAwake.h"
#include "runtime/platform/SessionWatch.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

ProcessEvents::ProcessEvents(Key key) : Singleton(key) {}

ProcessEvents::~ProcessEvents() = default;

void ProcessEvents::initialize()
{
    EventSource::initialize();
    QObject::connect(qGuiApp, &QCoreApplication::aboutToQuit, qGuiApp, [weak = std::weak_ptr(share(this))] {
        if (const auto self = weak.lock())
            UncaughtErrors::guard([&] { self->dispatchEvent(exiting); });
    });
}

void ProcessEvents::tellOfStart(const QStringList& arguments)
{
    Value list = Value::list();
    for (const QString& argument : arguments)
        list.append(argument);
    Schedule::instance().after(0, [self = share(this), list] { self->dispatchEvent(invoke, list); });
}

void ProcessEvents::followSession()
{
    _session = make<SessionWatch>(QDBusConnection::sessionBus(), QDBusConnection::systemBus(),
                                  Callback<void()>(this, &ProcessEvents::update));
}

void ProcessEvents::followWindowFocus()
{
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, qGuiApp,
                     [weak = std::weak_ptr(share(this))](Qt::ApplicationState state) {
                         const auto self = weak.lock();
                         if (!self)
                             return;
                         self->_isElsewhere = state != Qt::ApplicationActive;
                         UncaughtErrors::guard([&] { self->update(); });
                     });
}

void ProcessEvents::keepAwake()
{
    _keepAwake = make<KeepAwake>(QDBusConnection::sessionBus());
    if (!_isAway)
        _keepAwake->begin();
}

void ProcessEvents::update()
{
    const bool isAway = _isElsewhere || (_session && (_session->isLocked() || _session->isAsleep()));
    if (std::exchange(_isAway, isAway) == isAway)
        return;
    if (_keepAwake && isAway)
        _keepAwake->end();  // a locked screen may go dark
    else if (_keepAwake)
        _keepAwake->begin();
    dispatchEvent(isAway ? deactivate : activate);
}

}  // namespace aulivo
