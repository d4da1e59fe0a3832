#pragma once

#include <map>

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class KeepAwake;

/// Decides what becomes of the client while nobody is in front of it:
///
/// | | the machine sleeps, or the user of a phone has left | the screen of a desktop is locked |
/// |---|---|---|
/// | one's own turn to speak | in the background | in the background |
/// | a recording | in the background | in the background |
/// | all else | in the background | goes on unattended |
///
/// In the background the live room is left, and recordings pause. It lasts until somebody is there again.
/// What goes on unattended declines calls to speak, and opens no camera.
class Absence final : public Singleton<Absence, EventSource> {
public:
    static inline const QString deactivate = QStringLiteral("deactivate");  ///< to the background
    static inline const QString activate = QStringLiteral("activate");
    // Whatever becomes of the client
    static inline const QString userLeft = QStringLiteral("userLeft");
    static inline const QString userReturned = QStringLiteral("userReturned");

    explicit Absence(Key key);
    ~Absence() override;

    [[nodiscard]] bool isUnattended() const { return _isUnattended; }

    enum class Pursuit { OwnTurn, Recording };
    /// It lasts as long as somebody holds what this returns.
    [[nodiscard]] std::shared_ptr<void> begin(Pursuit pursuit);

    /// The screen doesn't go dark while somebody is there. Call it once.
    void keepAwake();

protected:
    void initialize() override;

private:
    void update();
    [[nodiscard]] bool leadsToBackground() const;
    [[nodiscard]] bool isUnderWay(Pursuit pursuit) const { return !_pursuits.at(pursuit).expired(); }

    std::shared_ptr<KeepAwake> _keepAwake;
    std::map<Pursuit, std::weak_ptr<void>> _pursuits{{Pursuit::OwnTurn, {}}, {Pursuit::Recording, {}}};
    bool _isUnattended = false;
    bool _isInBackground = false;
};

}  // namespace aulivo
