#pragma once

#include "net/ICommunicationStreamListener.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

struct BroadcastMessage;

/// Reads the broadcasts of all communication streams: leaves out those for others and turns the rest into RemoteEvents,
/// which reach the LiveRemoteEventDispatcher until this listener is destroyed.
class LiveCommunicationStreamListener final : public Singleton<LiveCommunicationStreamListener, EventSource>,
                                              public ICommunicationStreamListener {
public:
    using Singleton::Singleton;
    static void listenTo(std::uint32_t connectionType);  ///< opens that server's stream unless it is open

    void onMulticast(const Value& message) override;
    void destroy() override;

protected:
    void initialize() override;
};

}  // namespace aulivo
