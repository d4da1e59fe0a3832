/*
 * Turns the end of Qt's event loop and the arguments of a start into events of one shared object.
 */
#include "runtime/platform/ProcessEvents.h"

#include <QGuiApplication>

#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

void ProcessEvents::initialize()
{
    EventSource::initialize();
    // The weak pointer lets this object go before the application does.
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
    // The shared pointer keeps the object until then.
    Schedule::instance().after(0, [self = share(this), list] { self->dispatchEvent(invoke, list); });
}

}  // namespace aulivo
