#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// An alert has been answered.
class QZAlertEvent final : public Event {
public:
    static inline const QString CLOSE = QStringLiteral("close");

    explicit QZAlertEvent(std::uint32_t buttonIndex = 0) : Event(CLOSE), _buttonIndex(buttonIndex) {}

    [[nodiscard]] std::uint32_t buttonIndex() const { return _buttonIndex; }  ///< 0: the cancel button, if there is one
    [[nodiscard]] std::shared_ptr<Event> clone() const override { return make<QZAlertEvent>(_buttonIndex); }

private:
    std::uint32_t _buttonIndex;
};

}  // namespace aulivo
