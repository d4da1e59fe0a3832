#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

class FormEnqueteData;
class FormEnqueteModelEvent;
class LiveFormEnqueteScreen;
class LiveOnAirFormEnqueteModel;

/// Opens and closes the window of the questionnaire, as the presenter starts and stops it. Each live room has one.
class QuestionnaireGuide final : public Object {
public:
    void destroy();

protected:
    void initialize() override;

private:
    void didStart(FormEnqueteModelEvent& event);
    void didStop();
    void open(const std::shared_ptr<FormEnqueteData>& form);
    void close();
    void didClose();

    std::shared_ptr<LiveOnAirFormEnqueteModel> _model;
    std::shared_ptr<LiveFormEnqueteScreen> _window;
    bool _receivedVideo = true;  // before the window came, on phones
};

}  // namespace aulivo
