#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// The settings of a live seminar.
class AMFServiceLoginAction final : public AMFAction {
public:
    AMFServiceLoginAction() : AMFAction("serviceLogin") {}

    void doAMF(const QString& amfURL) { run(amfURL); }
};

}  // namespace aulivo
