#pragma once

#include "net/ICommunicationStreamListener.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

struct BroadcastMessage;

/// Reads the broadcasts of all communication streams: leaves out those for others and turns the rest into RemoteEvents,
/// which reach the LiveRemoteEventDispatcher until this listener is destroyed.
class LiveCommunicationStreamListener final : public EventSource, public ICommunicationStreamListener {
    struct Key {};

public:
    explicit LiveCommunicationStreamListener(Key) {}
    static std::shared_ptr<LiveCommunicationStreamListener> getInstance();  ///< a new one after `destroy`
    static void listenTo(std::uint32_t connectionType);  ///< opens that server's stream unless it is open

    void onMulticast(const Value& message) override;
    void destroy() override;
};

}  // namespace aulivo
