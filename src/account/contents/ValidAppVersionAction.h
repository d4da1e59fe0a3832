#pragma once

#include "core/gateway/AMFGetMobileVersionAction.h"

namespace aulivo {

class AMFGetResultEvent;

/// Asks a gateway which versions of the client it accepts. Ends in one ValidAppVersionActionEvent unless it is stopped.
class ValidAppVersionAction final : public EventSource {
public:
    void run(const QString& amfUrl);
    void forceStop();

private:
    void onAnswer(const AMFGetResultEvent& answer);

    std::shared_ptr<AMFGetMobileVersionAction> _call;
};

}  // namespace aulivo
