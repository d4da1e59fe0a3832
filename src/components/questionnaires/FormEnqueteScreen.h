#pragma once

#include "app/AulivoContent.h"
#include "business/questionnaires/FormEnqueteModel.h"
#include "runtime/time/Timer.h"
#include "skins/SkinConst.h"
#include "ui/QZActionButtonInfo.h"

namespace aulivo {

class FormEnquetePanelComponent;
class QZActionSheet;
class SpinnerVeil;

/// The window of a questionnaire. Once it is sent, the window waits for the outcome and tells the truth about it:
/// thanks, or the choice to send again or to go on without.
class FormEnqueteScreen : public AulivoContent {
public:
    FormEnqueteScreen(std::shared_ptr<FormEnqueteModel> model, const Options& options);

    void layout() override;
    void destroy() override;

protected:
    void createChildrens() override;
    [[nodiscard]] SkinClassSet bgSkinClass() const override { return SkinConst::AulivoWindowGraySkin(); }

    [[nodiscard]] const std::shared_ptr<FormEnqueteModel>& model() const { return _model; }
    [[nodiscard]] const std::shared_ptr<FormEnquetePanelComponent>& enquetePanel() const { return _panel; }
    [[nodiscard]] static QString gateway();

    virtual void didSubmit(int /*id*/) {}  ///< the answers have arrived
    virtual void thank(const std::function<void()>& next);
    virtual void goToNextScreen() = 0;

private:
    void send();
    void willSubmit();
    void didArrive();
    void didNotArrive();
    void changeLodingClipVisible(bool visible);

    std::shared_ptr<FormEnqueteModel> _model;
    std::shared_ptr<FormEnquetePanelComponent> _panel;
    std::shared_ptr<FormEnqueteData> _submitted;  // while its outcome is awaited
    int _submittedId = FormEnqueteModel::noId;
    std::shared_ptr<Timer> _patience;
    std::shared_ptr<QZActionSheet> _sheet;
    std::shared_ptr<SpinnerVeil> _veil;
};

}  // namespace aulivo
