#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// An alert has been answered.
class QZAlertEvent final : public EventClass<QZAlertEvent> {
public:
    static inline const QString CLOSE = QStringLiteral("close");

    explicit QZAlertEvent(std::uint32_t buttonIndex = 0) : EventClass(CLOSE), _buttonIndex(buttonIndex) {}

    [[nodiscard]] std::uint32_t buttonIndex() const { return _buttonIndex; }  ///< 0: the cancel button, if there is one

private:
    std::uint32_t _buttonIndex;
};

}  // namespace aulivo
