#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The stream of a presenter breaks down, is in danger or has recovered.
class AlertDisruptionPresenterEvent final : public EventClass<AlertDisruptionPresenterEvent> {
public:
    static inline const QString DID_ALERT_DISRUPTION_PRESENTER = u"didAlertDisruptionPresenter"_s;
    static inline const QString DID_WARNING_DISRUPTION_PRESENTER = u"didWarningDisruptionPresenter"_s;
    static inline const QString DID_RECOVER_DISRUPTION_PRESENTER = u"didRecoverDisruptionPresenter"_s;

    AlertDisruptionPresenterEvent(const QString& type, QString pid) : EventClass(type), _targetPid(std::move(pid)) {}

    [[nodiscard]] const QString& targetPid() const { return _targetPid; }

private:
    QString _targetPid;
};

}  // namespace aulivo
