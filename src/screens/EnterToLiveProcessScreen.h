#pragma once

#include "app/Confirmation.h"
#include "core/NotificationCenter.h"
#include "runtime/time/Timer.h"
#include "ui/QZScreen.h"

namespace aulivo {

class ConnectLiveErrorEvent;
class LiveCore;
class QZAlert;

/// Joins the live seminar and shows its room. Stays beneath the room: who went to the background comes in again on
/// return. What can't be entered leads back to the name, or out. The name's screen keeps it for the next try.
class EnterToLiveProcessScreen final : public QZScreen {
public:
    void willStackPush() override;
    void stackPause() override;
    void stackResume() override;
    void willStackPop() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    enum class After { Name, Exit, ExitAfterSeminarEnds };

    void startObserving();
    void stopObserving();
    void toBackground();
    void toForeground();
    void askToExit();

    [[nodiscard]] bool isEntering() const { return _core || _waitForEnterTimer->isRunning(); }
    void waitForEnterToLive();
    void enterToLive();
    void followCore();
    void didInitializeSeminar();
    void stopEntering();  ///< however far it has got

    void didNotConnect(ConnectLiveErrorEvent& event);
    void didLoseServer(const Event& event);
    void didEndByServer(const Event& event);
    void failWithCode(const QString& code);
    void fail(const QString& message, After after);
    void backToName();

    static constexpr double usualPauseMs = 300;

    bool _entersOnReturn = false;  // to the foreground
    std::optional<double> _returnedAtMs;
    std::shared_ptr<LiveCore> _core;  // while it joins
    std::shared_ptr<Timer> _waitForEnterTimer = make<Timer>(usualPauseMs, 1);
    std::shared_ptr<Timer> _patience = make<Timer>(120'000, 1);
    Confirmation _exitConfirm;
    std::shared_ptr<QZAlert> _alert;  // why it can't be entered: may be read over the name's screen
};

}  // namespace aulivo
