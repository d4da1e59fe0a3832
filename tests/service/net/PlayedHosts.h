#pragma once

#include <QStringList>

#include "service/net/Listener.h"

namespace aulivo::service {

/// While it lives, one server plays all hosts that clients of this process turn to.
class PlayedHosts {
public:
    explicit PlayedHosts(quint16 port, const QString& address = Listener::thisMachine);
    ~PlayedHosts();
    PlayedHosts(const PlayedHosts&) = delete;
    PlayedHosts& operator=(const PlayedHosts&) = delete;

    /// Addresses that lead nowhere, as "host", "host:port" or ":port".
    QStringList unreachable;
    bool areAllUnreachable = false;  ///< the client's own network is away
    QStringList asked;               ///< "host:port", each once
};

}  // namespace aulivo::service
