#pragma once

#include "core/Notification.h"
#include "data/ConnectLiveEvent.h"
#include "net/ConnectServerAction.h"
#include "net/ProtocolCheckAction.h"

namespace aulivo {

/// Connects to the server that manages a seminar's external encoders, on the fastest way to the center server. Tells
/// each step with a ConnectLiveEvent or ConnectLiveErrorEvent and posts a notification behind it. May be run again and
/// again, also by who hears of a failure.
class ConnectLiveFMLEManagerServerAction final : public EventSource {
public:
    void run();  ///< ignored while it runs
    [[nodiscard]] bool running() const { return _isRunning; }
    void cancel() { _isRunning = false; }  ///< the step under way is the last one
    void destroy();                        ///< ends it without a word; the connection itself isn't touched

private:
    void found(ProtocolCheckActionEvent& way);
    void notFound();
    void didConnect();
    void didNotConnect(ConnectionManagerEvent& event);

    [[nodiscard]] bool goesOn();
    void failed(const QString& eventType, std::uint32_t reason, InternedName notification, const Value& object);

    bool _isRunning = false;
    std::shared_ptr<ProtocolCheckAction> _race;
    std::shared_ptr<ConnectServerAction> _connector;
};

}  // namespace aulivo
