#pragma once

#include "components/OnlyPopup.h"
#include "components/speaking/AudienceRemarkContent.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// Counts three seconds down, then the user speaks.
class AudienceRemarkCountdownContent final : public OnlyPopup<AudienceRemarkCountdownContent, AudienceRemarkContent> {
public:
    AudienceRemarkCountdownContent() : OnlyPopup(Text::UNTIL_START_REMARK) {}

    static void show();  ///< in place of the question; one that is shown begins anew

    void layout() override;
    void destroy() override;

protected:
    void createChildrens() override;

private:
    void start();
    void showVideo();
    static void finish();

    std::shared_ptr<SkinnableComponent> _countdownIcon;
    std::shared_ptr<Timer> _countDownTimer = make<Timer>(3000, 1);
};

}  // namespace aulivo
