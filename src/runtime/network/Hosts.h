#pragma once

#include <QHash>
#include <QHostInfo>

#include "runtime/object/Callback.h"

/// Where the addresses of the service lead. Tests send them to servers of their own.
namespace aulivo::hosts {

struct Address {
    QString host;
    int port = 0;
    friend bool operator==(const Address&, const Address&) = default;
};

using Mapping = std::function<Address(const Address&)>;

/// The address to connect to. Certificates and host names in requests stay those of the address that was asked for.
[[nodiscard]] Address reach(const Address& asked);

void setMapping(Mapping mapping);  ///< none: every address leads to itself

/// Asks the system for all addresses of a name; the answer comes in a later turn. Without any it says why.
void lookUp(const QString& name, const Callback<void(const QHostInfo&)>& found);

using Names = QHash<QString, QList<QHostAddress>>;
void setNames(Names names);  ///< that the system isn't asked for

}  // namespace aulivo::hosts
