#pragma once

#include <QStringList>

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What happens to the process as a whole. On a desktop a window that loses the focus is no deactivation: people look
/// at two windows at once.
class ProcessEvents final : public Singleton<ProcessEvents, EventSource> {
public:
    static inline const QString invoke = QStringLiteral("invoke");  ///< the payload lists the arguments
    static inline const QString activate = QStringLiteral("activate");
    static inline const QString deactivate = QStringLiteral("deactivate");
    static inline const QString exiting = QStringLiteral("exiting");

    using Singleton::Singleton;

    /// Tells of a start with these arguments, in a later turn: the process's own, or one that has come to it.
    void tellOfStart(const QStringList& arguments);

    /// Plays a phone whose user leaves the client and comes back, as its window loses and gets the focus.
    void followWindowFocus();

    void setKeepAwake(bool awake);  ///< no screen saver while something is watched

protected:
    void initialize() override;

private:
    std::uint32_t _inhibition = 0;  // the desktop's number for it; 0: none
};

}  // namespace aulivo
