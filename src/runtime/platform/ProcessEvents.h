#pragma once

#include <QStringList>

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class KeepAwake;
class SessionWatch;

/// What happens to the process as a whole. On a desktop a window that loses the focus is no deactivation: people look
/// at two windows at once.
class ProcessEvents final : public Singleton<ProcessEvents, EventSource> {
public:
    static inline const QString invoke = QStringLiteral("invoke");  ///< the payload lists the arguments
    static inline const QString activate = QStringLiteral("activate");
    static inline const QString deactivate = QStringLiteral("deactivate");
    static inline const QString exiting = QStringLiteral("exiting");

    explicit ProcessEvents(Key key);
    ~ProcessEvents() override;

    /// Tells of a start with these arguments, in a later turn: the process's own, or one that has come to it.
    void tellOfStart(const QStringList& arguments);

    /// Nobody is there while the screen is locked or the machine sleeps.
    void followSession();
    /// Plays a phone whose user leaves the client and comes back, as its window loses and gets the focus.
    void followWindowFocus();

    /// The screen doesn't go dark while somebody is there. Call it once.
    void keepAwake();

protected:
    void initialize() override;

private:
    void update();

    std::shared_ptr<SessionWatch> _session;
    std::shared_ptr<KeepAwake> _keepAwake;
    bool _isElsewhere = false;  // the user of a played phone
    bool _isAway = false;
};

}  // namespace aulivo
