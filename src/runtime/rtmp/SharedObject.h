#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

class RtmpConnection;
struct SharedObjectMessage;

/// A record kept by the server, read only here. Dispatches "sync" after all changes of one received message are in
/// `data`, the first time with its initial content, or when that has proved to be empty; "asyncError" when the server
/// refuses it.
class SharedObject final : public EventSource {
public:
    static inline const QString sync = QStringLiteral("sync");

    SharedObject(QString name, bool isPersistent) : _name(std::move(name)), _isPersistent(isPersistent) {}
    ~SharedObject() override;

    void connect(const std::shared_ptr<RtmpConnection>& connection);
    void close();  ///< nothing is heard after it

    [[nodiscard]] const QString& name() const { return _name; }
    [[nodiscard]] const Value& data() const { return _data; }  ///< a record

private:
    void received(const SharedObjectMessage& message);
    void waitForContent();

    QString _name;
    bool _isPersistent;
    Value _data = Value::record();
    std::shared_ptr<RtmpConnection> _connection;  // none while closed
    bool _hasContent = false;                     // also once it has proved to be empty
    Schedule::Ticket _silence = 0;
};

}  // namespace aulivo
