#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// Tells the service's operators that something is wrong with their settings. Nobody waits for the outcome.
class AMFAlertSeminarApplicationAction final : public AMFAction {
public:
    AMFAlertSeminarApplicationAction() : AMFAction("alertSeminarApplication") {}

    /// What is traced must not hold the secrets that the summary may hold.
    void doAMF(const QString& amfURL, const QString& playerVersion, const QString& summary,
               const QString& summaryForTrace);
};

}  // namespace aulivo
