#pragma once

#include "checker/CheckerCore.h"
#include "data/settings/CheckerDefine.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// Base of the tests that make up a network check, and of what runs them. Each runs once and reports once, perhaps from
/// inside `run`; a destroyed one is silent.
class CheckerCommonTestAction : public EventSource {
public:
    virtual void destroy()
    {
        stopListening();
        _connectTimeoutTimer->stop();
    }

protected:
    void initialize() override;

    /// Ends the test and dispatches its summary and these lines, both under the prefix.
    void finishWith(const QString& finishEvent, const QString& prefix, int rank, const QStringList& lines);

    [[nodiscard]] virtual double connectTimeoutDurationMsec() const { return 2000; }
    virtual void connectTimeoutHandler() {}

    [[nodiscard]] static CheckerCore& core() { return *CheckerCore::getInstance(); }
    [[nodiscard]] const CheckerDefine& define() const { return *_define; }
    [[nodiscard]] const std::shared_ptr<Timer>& connectTimeoutTimer() const { return _connectTimeoutTimer; }

private:
    std::shared_ptr<CheckerDefine> _define = CheckerDefine::getInstance();
    std::shared_ptr<Timer> _connectTimeoutTimer;
};

}  // namespace aulivo
