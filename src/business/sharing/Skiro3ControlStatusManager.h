#pragma once

#include "business/sharing/Skiro3Status.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class RemoteEvent;

/// Whether the sharing tool runs and what it does, as far as it says so. Dispatches
/// Skiro3ApplicationStatusChangeEvents and Skiro3ControlStatusManagerEvents. It outlives the seminar, as the tool does.
class Skiro3ControlStatusManager final : public Singleton<Skiro3ControlStatusManager, EventSource> {
public:
    using Singleton::Singleton;

    [[nodiscard]] const QString& status() const { return _status; }  ///< a Skiro3Status
    [[nodiscard]] bool keepAlive() const { return _keepAlive.value_or(false); }

protected:
    void initialize() override;

private:
    // What the tool says
    Value sharingStatus(const std::vector<Value>& arguments);
    Value ping(const std::vector<Value>& arguments);

    void sharingChanged(RemoteEvent& event);
    void setStatus(const QString& status);
    void setKeepAlive(bool isAlive);

    QString _status = Skiro3Status::TERMINATED;
    std::optional<bool> _keepAlive;  // none: never heard of
    std::shared_ptr<Timer> _silence = make<Timer>(11'000, 1);
    std::shared_ptr<Timer> _termination = make<Timer>(12'000, 1);  // of a tool that doesn't tell its end
};

}  // namespace aulivo
