#pragma once

#include "data/SeminarSDKNotificationNames.h"
#include "net/ConnectServerAction.h"
#include "net/ProtocolCheckAction.h"

namespace aulivo {

/// Connects servers of a live seminar, step by step. Tells each step with a ConnectLiveEvent, each failure with a
/// ConnectLiveErrorEvent, and posts a notification behind it. Who hears of its end may run it again at once.
class ConnectingAction : public EventSource {
public:
    void cancel() { _isRunning = false; }  ///< the step under way is the last one: its end tells so
    [[nodiscard]] bool running() const { return _isRunning; }
    virtual void destroy();  ///< nothing more is told; connections that were made stay open

protected:
    [[nodiscard]] bool start(InternedName notification);  ///< false while it runs
    void race(const QString& host, const EventHandler& won, const EventHandler& lost);
    [[nodiscard]] std::shared_ptr<ConnectServerAction> makeConnector();  ///< in place of the last one

    [[nodiscard]] bool goOn();  ///< false when it was cancelled: then that has been told
    [[nodiscard]] bool passed(const QString& eventType, InternedName notification);  ///< likewise
    void failed(const QString& eventType, std::uint32_t reason, InternedName notification, const Value& object);

private:
    bool _isRunning = false;
    std::shared_ptr<ProtocolCheckAction> _race;
    std::shared_ptr<ConnectServerAction> _connector;
};

}  // namespace aulivo
