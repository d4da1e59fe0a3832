#pragma once

#include "app/Confirmation.h"
#include "runtime/object/Object.h"

namespace aulivo {

class AudienceRemarkGuide;
class AudienceRemarkStopButton;
class PollGuide;
class QuestionnaireGuide;

/// Keeps order among all that opens over the live room. What is in a window, and when it comes, is the window's own
/// matter and its guide's; here stand the rules between them:
/// - the latest window lies on top, but nothing covers the way to the floor;
/// - whoever is asked something, as whether to leave, is left in peace until the answer: what comes waits below;
/// - the button that ends the own turn to speak lies above everything.
class LiveRoomWindows final : public Object {
public:
    void goBack(const std::function<void()>& leave);
    void destroy();  ///< every way out closes all of them; but the hosts' notices stay until they are read

protected:
    void initialize() override;

private:
    std::shared_ptr<AudienceRemarkGuide> _speaking;
    std::shared_ptr<PollGuide> _polls;
    std::shared_ptr<QuestionnaireGuide> _questionnaires;
    std::shared_ptr<AudienceRemarkStopButton> _stopButton;
    Confirmation _leave;
};

}  // namespace aulivo
