#pragma once

#include "runtime/time/Timer.h"

namespace aulivo {

/// Waits for an answer that may come late: on a busy line it stands behind all that is underway. It is lost only when,
/// after its time, nothing has come any more for a while.
///
///     _patience = make<Patience>(Patience::Limits{5000, 1000}, Callback<double()>(relay, &Relay::heardAtMs));
///     _patience->addEventListener(Patience::lost, {this, &Movie::tryNextWay});
class Patience final : public EventSource {
public:
    struct Limits {
        double answerMs;   ///< after the question: so long it takes where nothing is in its way
        double silenceMs;  ///< after the last that came
    };

    static inline const QString lost = QStringLiteral("lost");

    /// `heardAtMs`: when anything last came from where the answer is to come from, by clock::now().
    Patience(Limits limits, Callback<double()> heardAtMs);

    void ask();  ///< from now on it waits, also if it did so before
    void stop() { _timer->stop(); }
    [[nodiscard]] bool isWaiting() const { return _timer->isRunning(); }

protected:
    void initialize() override;

private:
    void look();
    void lookAfter(double ms);

    Limits _limits;
    Callback<double()> _heardAtMs;
    std::shared_ptr<Timer> _timer = make<Timer>(0, 1);
};

}  // namespace aulivo
