#pragma once

#include <QString>

#include "data/RelayServerType.h"

namespace aulivo {

/// One address that may bring the streams to the audience, and what a connection to it needs.
struct RelayAddress {
    QString address;  ///< as the settings name it
    QString application;
    std::uint32_t type = 0;    ///< a RelayServerType; a CDN is connected in a way of its own
    bool isOfPrimary = false;  ///< or stands in for it; says something only where there are two relays

    [[nodiscard]] bool isCustom() const { return type == RelayServerType::CUSTOM; }
    [[nodiscard]] bool isCdn() const { return type == RelayServerType::AKAMAI; }
};

}  // namespace aulivo
