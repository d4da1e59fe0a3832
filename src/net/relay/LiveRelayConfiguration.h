#pragma once

#include <optional>

#include "net/relay/LiveCdnTroubleInfo.h"
#include "net/relay/RelayAddress.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// Which relay brings the live streams to the audience. The seminar's settings name a primary one and perhaps a
/// secondary; a custom relay may take their place for a while. Dispatches a PropertyChangeEvent before and after each
/// switch between primary and secondary.
class LiveRelayConfiguration final : public Singleton<LiveRelayConfiguration, EventSource> {
public:
    static inline const QString WILL_SWITCH_CDN = QStringLiteral("willSwitchCdn");
    static inline const QString DID_SWITCH_CDN = QStringLiteral("didSwitchCdn");

    using Singleton::Singleton;
    static void reset();  ///< the next seminar begins anew, with a new instance

    /// False also when there is only one relay: nothing to switch.
    [[nodiscard]] bool usePrimary() const { return _usePrimary && !notAvailableSecondary(); }
    void setUsePrimary(bool usePrimary);
    [[nodiscard]] bool notAvailableSecondary() const;

    // Kinds of RelayServerType; 0 when the settings name no relay
    [[nodiscard]] std::uint32_t cdnType() const;  ///< of the relay in use
    [[nodiscard]] std::uint32_t primaryCdnType() const;
    [[nodiscard]] std::uint32_t secondaryCdnType() const;
    [[nodiscard]] bool useQuazel() const { return cdnType() == RelayServerType::QUAZEL; }
    [[nodiscard]] bool useJstream() const { return cdnType() == RelayServerType::J_STREAM; }
    [[nodiscard]] bool useAkamai() const { return cdnType() == RelayServerType::AKAMAI; }
    [[nodiscard]] bool useCustom() const { return !_customRelay.isEmpty(); }

    // Empty for a CDN, which has addresses of its own
    [[nodiscard]] QString seminarRelayAddress() const;
    [[nodiscard]] QString seminarRelayApplicationName() const;  ///< that of its edges, if any are listed
    [[nodiscard]] QString applicationNameBehindEdges() const;
    void setCustomRelay(const QString& address) { _customRelay = address; }  ///< empty: none

    /// The last that has brought the streams, whatever was tried since.
    [[nodiscard]] const std::optional<RelayAddress>& lastServing() const { return _lastServing; }
    void setServing(const RelayAddress& relay) { _lastServing = relay; }

    /// Where relays fetch the seminar's streams.
    [[nodiscard]] static QString cdnOriginPath();

    // What the server last said about edges
    [[nodiscard]] LiveCdnTroubleInfo::Edges deprecatedEdges() const;
    [[nodiscard]] LiveCdnTroubleInfo::Edges recommendEdges() const;
    [[nodiscard]] bool isDeprecated(const QString& ip) const;
    /// By chance one of the recommended edges of that kind; those that brought no stream only when there is no other.
    [[nodiscard]] std::optional<LiveCdnEdgeInfo> chooseRecommendedEdge(std::uint32_t cdnType) const;

private:
    [[nodiscard]] Value relayInUse() const;

    bool _usePrimary = true;
    QString _customRelay;
    std::optional<RelayAddress> _lastServing;
};

}  // namespace aulivo
