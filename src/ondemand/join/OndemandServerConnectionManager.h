#pragma once

#include "data/ConnectionType.h"
#include "net/ServerConnectionManager.h"

namespace aulivo {

/// One server connection of a recording or document; each has one manager for the life of the process.
class OndemandServerConnectionManager final : public ServerConnectionManager {
    struct Key {};

public:
    static std::shared_ptr<OndemandServerConnectionManager> getInstanceOf(std::uint32_t id);
    /// The session at the center application: brings the streams when no CDN does, and takes the viewing log.
    static std::shared_ptr<OndemandServerConnectionManager> streaming()
    {
        return getInstanceOf(ConnectionType::ONDEMAND_STREAMING);
    }
    static std::shared_ptr<OndemandServerConnectionManager> cdnStreaming()
    {
        return getInstanceOf(ConnectionType::ONDEMAND_CDN_STREAMING);
    }
    /// While the data of a recording is read.
    static std::shared_ptr<OndemandServerConnectionManager> center()
    {
        return getInstanceOf(ConnectionType::ONDEMAND_CENTER);
    }
    /// While a document is read.
    static std::shared_ptr<OndemandServerConnectionManager> whiteboard()
    {
        return getInstanceOf(ConnectionType::ONDEMAND_WHITEBOARD);
    }

    OndemandServerConnectionManager(Key, std::uint32_t id) : ServerConnectionManager(id) {}

    void ping();  ///< shows the server that the viewer is still there, if it is connected

    /// The one that brings the streams: the CDN's, if it is connected.
    [[nodiscard]] static std::shared_ptr<OndemandServerConnectionManager> streamSource();
    // Recorded streams from there; none without a connection
    [[nodiscard]] static std::shared_ptr<PlayStream> createOndemandStream();
    [[nodiscard]] static std::shared_ptr<AdaptiveBitrateDynamicStream> createAdaptiveBitrateDynamicStream();

protected:
    [[nodiscard]] std::uint32_t reasonOfRejection(const QString& message) const override;
};

}  // namespace aulivo
