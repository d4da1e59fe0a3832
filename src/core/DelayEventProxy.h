#pragma once

#include "runtime/time/Timer.h"

namespace aulivo {

/// One event on hold. Dispatches "complete" right after it has delivered the event.
class DelayEventProxy final : public EventSource {
public:
    static inline const QString COMPLETE = QStringLiteral("complete");

    DelayEventProxy(std::shared_ptr<Event> event, std::weak_ptr<EventSource> dispatcher, double delayMsec,
                    int delayType = 0);

    [[nodiscard]] const std::shared_ptr<Event>& event() const { return _event; }  ///< none once it is being delivered
    [[nodiscard]] int delayType() const { return _delayType; }
    [[nodiscard]] double remainingMsec() const;  ///< a hair more rather than less: others are to come right behind it
    void doDelayDispatch();
    void hurry(double delayMsec);  ///< waits only that long from now on
    void forceDispatch();          ///< delivers now what has not been delivered yet
    void drop() { _delayTimer->stop(); }

protected:
    void initialize() override;

private:
    void deliver();

    std::shared_ptr<Event> _event;
    std::weak_ptr<EventSource> _dispatcher;
    std::shared_ptr<Timer> _delayTimer;
    int _delayType;
    double _dueMs = 0;
};

}  // namespace aulivo
