#pragma once

#include <QString>

namespace aulivo {

/// How far the sharing tool is.
struct Skiro3Status {
    static inline const QString TERMINATED = u"Sharing.Terminated"_s;
    static inline const QString START_ACCEPT = u"Sharing.StartAccept"_s;  ///< its user chooses the frame
    static inline const QString STARTED = u"Sharing.Started"_s;           ///< it publishes
    static inline const QString STOPPING = u"Sharing.Stopping"_s;
    static inline const QString REJECTED = u"Sharing.Rejected"_s;  ///< by the center server
};

}  // namespace aulivo
