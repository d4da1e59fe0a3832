#pragma once

#include "components/OnlyPopup.h"
#include "components/speaking/AudienceRemarkContent.h"

namespace aulivo {

/// The host calls on the user, who starts or declines.
class AudienceRemarkStartContent final : public OnlyPopup<AudienceRemarkStartContent, AudienceRemarkContent> {
public:
    AudienceRemarkStartContent() : OnlyPopup("LABEL_SELECT_CAMERA_FOR_REMARK"_text) {}

    static void show();  ///< in place of a countdown

    void layout() override;

protected:
    void createChildrens() override;

private:
    static void participate();

    std::shared_ptr<QZContainer> _buttons;
    std::shared_ptr<QZLabel> _camMicSettingsLabel;
};

}  // namespace aulivo
