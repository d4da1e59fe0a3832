#include "runtime/platform/ProcessEvents.h"

#include <QDBusInterface>
#include <QDBusReply>
#include <QGuiApplication>

#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

QDBusInterface screenSaver()
{
    return {"org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver", "org.freedesktop.ScreenSaver"};
}

}  // namespace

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

void ProcessEvents::followWindowFocus()
{
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, qGuiApp,
                     [weak = std::weak_ptr(share(this))](Qt::ApplicationState state) {
                         const auto self = weak.lock();
                         if (self)
                             UncaughtErrors::guard(
                                 [&] { self->dispatchEvent(state == Qt::ApplicationActive ? activate : deactivate); });
                     });
}

void ProcessEvents::setKeepAwake(bool awake)
{
    if (awake == (_inhibition != 0))
        return;
    QDBusInterface desktop = screenSaver();
    if (!desktop.isValid())
        return;  // a desktop without screen saver has nothing to be told
    if (awake) {
        const QDBusReply<std::uint32_t> reply =
            desktop.call("Inhibit", QGuiApplication::applicationName(), "A seminar is being watched");
        _inhibition = reply.isValid() ? reply.value() : 0;
    } else {
        desktop.call(QDBus::NoBlock, "UnInhibit", std::exchange(_inhibition, 0));
    }
}

}  // namespace aulivo
