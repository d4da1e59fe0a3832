#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// The settings of the network checker.
class AMFGetCheckerInfoAction final : public AMFAction {
public:
    AMFGetCheckerInfoAction() : AMFAction("getCheckerInfo") {}

    void doAMF(const QString& amfURL, const QString& lang = QStringLiteral("")) { run(amfURL, {lang}); }
};

}  // namespace aulivo
