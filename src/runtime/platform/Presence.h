#pragma once

#include <set>

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class SessionWatch;

/// What is known of the user's being in front of the client. These are the facts: what follows from them, others
/// decide.
class Presence final : public Singleton<Presence, EventSource> {
public:
    static inline const QString changed = QStringLiteral("changed");

    enum class Sign {
        Locked,     ///< the screen
        Asleep,     ///< the machine
        Elsewhere,  ///< the user of a played phone, in another program
        Hidden,     ///< the window, as when it is minimised: its user may still listen
    };

    explicit Presence(Key key);
    ~Presence() override;

    [[nodiscard]] bool has(Sign sign) const { return _signs.contains(sign); }
    [[nodiscard]] bool isSomebodyThere() const;
    [[nodiscard]] bool isWindowSeen() const { return _signs.empty() || _isWindowUsed; }  ///< as far as anybody can tell

    // For whoever learns of it
    void set(Sign sign, bool isThere);
    /// So it is seen, and somebody is there: a desktop may go on saying "locked" when its lock has broken down. That
    /// holds until it says so anew.
    void windowIsUsed();

    void followSession();
    /// Plays a phone whose user leaves the client and comes back, as its window loses and gets the focus. On a desktop
    /// that means nothing: people look at two windows at once.
    void followWindowFocus();

private:
    std::shared_ptr<SessionWatch> _session;
    std::set<Sign> _signs;
    double _lockedAt = 0;
    bool _isWindowUsed = false;  // since they changed last
};

}  // namespace aulivo
