#pragma once

#include "account/contents/QidAppVersionData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The gateway has told which versions it accepts, or failed to.
class ValidAppVersionActionEvent final : public EventClass<ValidAppVersionActionEvent> {
public:
    static inline const QString SUCCESS = QStringLiteral("success");
    static inline const QString FAILED = QStringLiteral("failed");

    explicit ValidAppVersionActionEvent(QidAppVersionData data) : EventClass(SUCCESS), _data(std::move(data)) {}
    explicit ValidAppVersionActionEvent(const QString& errorMessage) : EventClass(FAILED, errorMessage) {}

    [[nodiscard]] const QidAppVersionData& data() const { return _data; }
    [[nodiscard]] QString errorMessage() const { return value().toText(); }

private:
    QidAppVersionData _data;
};

}  // namespace aulivo
