#pragma once

#include <QStringList>

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What happens to the process as a whole.
class ProcessEvents final : public Singleton<ProcessEvents, EventSource> {
public:
    static inline const QString invoke = QStringLiteral("invoke");  ///< the payload lists the arguments
    static inline const QString exiting = QStringLiteral("exiting");

    using Singleton::Singleton;

    /// Tells of a start with these arguments, in a later turn: the process's own, or one that has come to it.
    void tellOfStart(const QStringList& arguments);

protected:
    void initialize() override;
};

}  // namespace aulivo
