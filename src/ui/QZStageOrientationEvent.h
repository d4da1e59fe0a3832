#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// The device was turned, or is about to be.
class QZStageOrientationEvent final : public Event {
public:
    static inline const QString ORIENTATION_CHANGE = QStringLiteral("orientationChange");
    static inline const QString ORIENTATION_CHANGING = QStringLiteral("orientationChanging");

    explicit QZStageOrientationEvent(const QString& type, QString before = {}, QString after = {})
        : Event(type), _beforeOrientation(std::move(before)), _afterOrientation(std::move(after))
    {
    }

    [[nodiscard]] const QString& beforeOrientation() const { return _beforeOrientation; }  ///< empty: not known
    [[nodiscard]] const QString& afterOrientation() const { return _afterOrientation; }
    [[nodiscard]] std::shared_ptr<Event> clone() const override
    {
        return make<QZStageOrientationEvent>(type(), _beforeOrientation, _afterOrientation);
    }

private:
    QString _beforeOrientation;
    QString _afterOrientation;
};

}  // namespace aulivo
