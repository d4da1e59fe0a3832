#pragma once

#include <memory>

#include "runtime/rtmp/RtmpMessage.h"
#include "runtime/value/Value.h"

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
    void send(const QString& method, const std::vector<Value>& arguments);  ///< calls a method of its users

    [[nodiscard]] const std::vector<std::shared_ptr<RtmpPeer>>& users() const { return _users; }
    void join(const std::shared_ptr<RtmpPeer>& user);  ///< gets the whole content first
    void leave(const RtmpPeer* user);

    struct Request {
        QString name;
        bool uses = false;  ///< or releases
    };
    [[nodiscard]] static Request readRequest(const RtmpMessage& message);

private:
    enum class Event : std::uint8_t { Use = 1, Change = 4, Message = 6, Clear = 8, Remove = 9, UseSuccess = 11 };

    class Writer;
    void broadcast(const std::function<void(Writer&)>& write);

    QString _name;
    Value _data = Value::record();
    std::uint32_t _version = 0;
    std::vector<std::shared_ptr<RtmpPeer>> _users;
};

}  // namespace aulivo::service
