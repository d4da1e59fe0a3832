#pragma once

#include <QByteArray>
#include <vector>

#include "runtime/value/Value.h"

namespace aulivo {

/// One call to a gateway, or one answer.
struct RemotingMessage {
    QString target;    ///< the method to call; in an answer "<response>/onResult" or "<response>/onStatus"
    QString response;  ///< the name under which the caller waits for the answer; in an answer "null"
    Value content;     ///< a list of arguments; in an answer the result or the fault
};

/// What one POST to a gateway carries, and what comes back.
struct RemotingPacket {
    static inline const QString contentType = QStringLiteral("application/x-amf");

    std::vector<RemotingMessage> messages;

    [[nodiscard]] QByteArray toBytes() const;
    /// Packet headers are read and dropped. Throws Error on bytes that are no packet.
    [[nodiscard]] static RemotingPacket fromBytes(const QByteArray& bytes);
};

}  // namespace aulivo
