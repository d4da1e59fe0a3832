#pragma once

#include "runtime/platform/LocalChannel.h"

namespace aulivo {

/// Requests to other programs of this user, and their requests to this one. A request names an operation; its result
/// comes back under the same name. Passes on the events of the channel.
class LocalConnectionProxy : public EventSource {
public:
    using Arguments = std::vector<Value>;
    using Method = Callback<Value(const Arguments&)>;
    using ResultHandler = Callback<void(const Value&)>;

    explicit LocalConnectionProxy(QString connectionName = {});  ///< connects when it gets a name

    [[nodiscard]] const QString& connectionName() const { return _connectionName; }
    void setConnectionName(const QString& name) { _connectionName = name; }  ///< for the next connect
    void connect();                                                          ///< throws Error

    /// Throws Error when it can't be sent. Results need a connection.
    void send(const QString& targetConnectionName, const QString& method, const Arguments& arguments = {});

    // One handler a name: false when there is another one already, or none like it to remove
    bool setLocalConnectionMethod(const QString& name, const Method& method);
    bool unsetLocalConnectionMethod(const QString& name, const Method& method);
    bool setResultHandler(const QString& method, const ResultHandler& handler);
    bool unsetResultHandler(const QString& method, const ResultHandler& handler);

protected:
    void initialize() override;

private:
    // What other programs call
    Value callGateway(const Arguments& arguments);
    Value resultGateway(const Arguments& arguments);
    void passOn(Event& event);

    std::shared_ptr<LocalChannel> _channel = make<LocalChannel>();
    QString _connectionName;
    QHash<QString, Method> _methods;
    QHash<QString, ResultHandler> _resultHandlers;
};

}  // namespace aulivo
