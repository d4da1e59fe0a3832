#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// The settings of a recording or a document. Waits without limit.
class AMFGetLogInfoAction final : public AMFAction {
public:
    enum class Type { Recording = 1, Document = 2 };

    AMFGetLogInfoAction() : AMFAction("getLogInfo", 0) {}

    void doAMF(const QString& amfURL, Type type) { run(amfURL, {static_cast<int>(type)}); }
};

}  // namespace aulivo
