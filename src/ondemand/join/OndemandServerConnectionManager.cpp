/*
 * Hands out one manager for each connection id from a shared map, and picks the manager on which a
 * stream is created. The choice is made anew with each stream: the CDN's manager while it is
 * connected, otherwise the one of the streaming session.
 */
#include "ondemand/join/OndemandServerConnectionManager.h"

#include "data/LiveServerConnectionErrorReason.h"
#include "net/video/AdaptiveBitrateDynamicStream.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

std::shared_ptr<OndemandServerConnectionManager> OndemandServerConnectionManager::getInstanceOf(std::uint32_t id)
{
    using Managers = std::map<std::uint32_t, std::shared_ptr<OndemandServerConnectionManager>>;
    // Looking up an unknown id leaves an empty pointer in the map, which the next step replaces; a
    // known id finds its manager.
    auto& manager = (*Singletons::get<Managers>([] { return std::make_shared<Managers>(); }))[id];
    if (!manager)
        manager = make<OndemandServerConnectionManager>(Key(), id);
    return manager;
}

void OndemandServerConnectionManager::ping()
{
    if (isConnected())
        connectionProxy()->netConnection()->call(u"ping"_s, RtmpConnection::Responder());  // whatever it answers
}

std::shared_ptr<OndemandServerConnectionManager> OndemandServerConnectionManager::streamSource()
{
    return cdnStreaming()->isConnected() ? cdnStreaming() : streaming();
}

std::shared_ptr<PlayStream> OndemandServerConnectionManager::createOndemandStream()
{
    return streamSource()->connectionProxy()->createStream();
}

std::shared_ptr<AdaptiveBitrateDynamicStream> OndemandServerConnectionManager::createAdaptiveBitrateDynamicStream()
{
    return streamSource()->connectionProxy()->createAdaptiveBitrateDynamicStream();
}

std::uint32_t OndemandServerConnectionManager::reasonOfRejection(const QString& message) const
{
    using Reason = LiveServerConnectionErrorReason;
    // The text must match exactly; whatever else the server says is a plain rejection.
    return message == u"FULL_ONDEMAND" ? Reason::ERROR_REJECTED_FULL : Reason::ERROR_REJECTED;
}

}  // namespace aulivo
