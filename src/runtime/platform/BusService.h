#pragma once

#include <QDBusConnection>
#include <QVariantList>
#include <memory>

#include "runtime/object/Callback.h"

namespace aulivo {

/// Another program that answers on one of the desktop's message buses. Nobody waits for it: where it hangs or is
/// missing, the client goes on as if it had refused.
class BusService {
public:
    using Listener = Callback<void(const QVariantList& arguments)>;

    /// Who only follows signals may leave name or path empty: whoever says it then, or about whatever.
    BusService(QDBusConnection bus, QString name, QString path, QString interface);
    ~BusService();
    BusService(BusService&&) noexcept;

    void call(const QString& method, const QVariantList& arguments, const Listener& answered = {},
              const Callback<void()>& refused = {}) const;
    void follow(const QString& signal, const Listener& listener);

private:
    class Ear;

    QDBusConnection _bus;
    QString _name;
    QString _path;
    QString _interface;
    std::unique_ptr<QObject> _ears;  // the parent of all that wait for its words
};

}  // namespace aulivo
