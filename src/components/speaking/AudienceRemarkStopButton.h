#pragma once

#include "app/Confirmation.h"
#include "runtime/kit/PushButton.h"

namespace aulivo {

/// Ends the own turn to speak. There only while the user speaks, in the middle of the upper edge; windows leave that
/// strip free.
class AudienceRemarkStopButton final : public PushButton {
public:
    void destroy() override;

protected:
    void initialize() override;

private:
    void followRole();
    void show(bool isSpeaking);
    void place();
    void ask();

    Confirmation _stopConfirm;
};

}  // namespace aulivo
