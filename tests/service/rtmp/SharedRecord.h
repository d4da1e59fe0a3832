#pragma once

#include <memory>

#include "runtime/rtmp/SharedObjectMessage.h"

namespace aulivo::service {

class RtmpPeer;

/// A remote shared object: a record of the server's that reaches the clients which use it, change by change.
class SharedRecord {
public:
    explicit SharedRecord(QString name) : _name(std::move(name)) {}

    [[nodiscard]] const Value& data() const { return _data; }
    void set(const QString& key, const Value& value) { set({{key, value}}); }
    void set(const std::vector<Value::Entry>& changes);  ///< all in one message
    void remove(const QString& key);
    void clear();

    [[nodiscard]] const std::vector<std::shared_ptr<RtmpPeer>>& users() const { return _users; }
    void join(const std::shared_ptr<RtmpPeer>& user);  ///< gets the whole content first
    void leave(const RtmpPeer* user);

private:
    using Event = SharedObjectMessage::Event;
    using EventType = SharedObjectMessage::EventType;

    void broadcast(const Event& event);
    void send(RtmpPeer& user, const std::vector<Event>& events) const;

    QString _name;
    Value _data = Value::record();
    std::uint32_t _version = 0;
    std::vector<std::shared_ptr<RtmpPeer>> _users;
};

}  // namespace aulivo::service
