#pragma once

#include <QString>

#include "runtime/object/Object.h"
#include "runtime/value/Value.h"

namespace aulivo {

class EventSource;

/// Something that happened, on its way to listeners. Events with types or data of their own derive from EventClass.
class Event : public Object {
public:
    enum class Phase { None, Capture, Target, Bubble };

    explicit Event(QString type, Value value = {}, bool bubbles = false, bool cancelable = false);

    [[nodiscard]] const QString& type() const { return _type; }
    [[nodiscard]] const Value& value() const { return _value; }
    [[nodiscard]] bool bubbles() const { return _bubbles; }
    [[nodiscard]] const std::shared_ptr<EventSource>& target() const { return _target; }
    [[nodiscard]] const std::shared_ptr<EventSource>& currentTarget() const { return _currentTarget; }
    [[nodiscard]] Phase phase() const { return _phase; }

    void stopPropagation() { _stopped = true; }                          ///< no further up or down the tree
    void stopImmediatePropagation() { _stopped = _stoppedHere = true; }  ///< no further listener at all
    void preventDefault() { _prevented = _cancelable; }                  ///< `dispatchEvent` tells its caller

    /// A fresh copy with the same type and data and without a target.
    [[nodiscard]] virtual std::shared_ptr<Event> clone() const;

protected:
    Event(const Event& other);

private:
    friend class EventSource;

    QString _type;
    Value _value;
    std::shared_ptr<EventSource> _target;
    std::shared_ptr<EventSource> _currentTarget;
    Phase _phase = Phase::None;
    bool _bubbles;
    bool _cancelable;
    bool _stopped = false;
    bool _stoppedHere = false;
    bool _prevented = false;
};

}  // namespace aulivo
