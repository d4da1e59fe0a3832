/*
 * Carries the orientations before and after a turn along with the event type; they are set by the
 * constructor and can only be read afterwards.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The device was turned, or is about to be.
class QZStageOrientationEvent final : public EventClass<QZStageOrientationEvent> {
public:
    static inline const QString ORIENTATION_CHANGE = QStringLiteral("orientationChange");
    static inline const QString ORIENTATION_CHANGING = QStringLiteral("orientationChanging");

    // Either orientation may be left out; the strings are taken by value and moved into the
    // fields.
    explicit QZStageOrientationEvent(const QString& type, QString before = {}, QString after = {})
        : EventClass(type), _beforeOrientation(std::move(before)), _afterOrientation(std::move(after))
    {
    }

    [[nodiscard]] const QString& beforeOrientation() const { return _beforeOrientation; }  ///< empty: not known
    [[nodiscard]] const QString& afterOrientation() const { return _afterOrientation; }

private:
    QString _beforeOrientation;
    QString _afterOrientation;
};

}  // namespace aulivo
