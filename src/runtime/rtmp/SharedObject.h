#pragma once

#include "runtime/event/EventSource.h"

namespace aulivo {

class RtmpConnection;

/// A record kept by the server, read only here. Dispatches "sync" after all changes of one received message are in
/// `data`, the first time when its whole initial content has arrived; StatusEvents and "asyncError" for failures.
class SharedObject final : public EventSource {
public:
    SharedObject(QString name, bool persistent);
    ~SharedObject() override;

    void connect(const std::shared_ptr<RtmpConnection>& connection);
    void close();  ///< nothing is heard after it

    [[nodiscard]] const QString& name() const;
    [[nodiscard]] const Value& data() const;  ///< a record

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace aulivo
