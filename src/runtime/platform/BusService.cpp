/*
 * Calls methods of a program on a message bus and follows its signals, without blocking for
 * replies. Each awaited reply and each followed signal gets a QObject of its own, a child of
 * _ears, which passes the arguments on to the caller's callback. When the service is destroyed,
 * these children go with it, and replies still under way reach nobody.
 */
#include "runtime/platform/BusService.h"

#include <QDBusMessage>
#include <QDBusPendingCallWatcher>

#include "runtime/object/UncaughtErrors.h"

namespace aulivo {

/// Qt hands signals of the bus to slots only.
class BusService::Ear final : public QObject {
    Q_OBJECT

public:
    Ear(QObject* parent, Listener listener) : QObject(parent), _listener(std::move(listener)) {}

public Q_SLOTS:
    // The name and parameter type are repeated as text in follow, so both places must change
    // together.
    void hear(const QDBusMessage& signal)
    {
        UncaughtErrors::guard([&] { _listener(signal.arguments()); });
    }

private:
    Listener _listener;
};

BusService::BusService(QDBusConnection bus, QString name, QString path, QString interface)
    : _bus(std::move(bus)),
      _name(std::move(name)),
      _path(std::move(path)),
      _interface(std::move(interface)),
      _ears(std::make_unique<QObject>())
{
}

BusService::~BusService() = default;
BusService::BusService(BusService&&) noexcept = default;

void BusService::call(const QString& method, const QVariantList& arguments, const Listener& answered,
                      const Callback<void()>& refused) const
{
    // Here the refusal comes before call returns; all other outcomes arrive later from the event
    // loop.
    if (!_bus.isConnected())
        return refused();
    auto message = QDBusMessage::createMethodCall(_name, _path, _interface, method);
    message.setArguments(arguments);
    const QDBusPendingCall pending = _bus.asyncCall(message);
    // The message has been sent by now; without callbacks there is just no reply to watch for.
    if (!answered && !refused)
        return;
    // Released at once because the parent owns it from here on.
    auto* call = std::make_unique<QDBusPendingCallWatcher>(pending, _ears.get()).release();
    QObject::connect(call, &QDBusPendingCallWatcher::finished, call, [call, answered, refused] {
        // The watcher is still emitting its signal, so it can't be deleted on the spot. Scheduled
        // first, the deletion doesn't depend on how the callbacks end.
        call->deleteLater();
        UncaughtErrors::guard([&] {
            // Either callback may be empty, since calling an empty Callback does nothing.
            if (call->isError())
                refused();
            else
                answered(call->reply().arguments());
        });
    });
}

void BusService::follow(const QString& signal, const Listener& listener)
{
    auto* ear = std::make_unique<Ear>(_ears.get(), listener).release();
    // The text form of the slot leaves out const and the reference, as Qt normalizes signatures.
    _bus.connect(_name, _path, _interface, signal, ear, SLOT(hear(QDBusMessage)));
}

}  // namespace aulivo

#include "BusService.moc"
