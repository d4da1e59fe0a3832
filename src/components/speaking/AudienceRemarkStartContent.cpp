/*
 * Puts up the popup in which a called user takes the turn to speak or turns it down. Popup and
 * countdown take each other's place: showing this one closes the countdown first, and
 * participate() closes this one before it opens the countdown. The buttons and the settings link
 * are added after the base content's own parts, and layout() sets them below the description.
 */
#include "components/speaking/AudienceRemarkStartContent.h"

#include "app/parts.h"
#include "components/speaking/AudienceRemarkCountdownContent.h"
#include "components/speaking/AudienceRemarkGuide.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "runtime/input/PointerEvent.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void AudienceRemarkStartContent::show()
{
    AudienceRemarkCountdownContent::close();
    OnlyPopup::show();
}

void AudienceRemarkStartContent::createChildrens()
{
    AudienceRemarkContent::createChildrens();
    _buttons = make<QZContainer>();
    _buttons->containment = Containment::Uncontained;
    _buttons->flow = Flow::Horizontal;
    _buttons->setPadding(optimizeSize(20));
    addChild(_buttons);
    parts::addButton(*_buttons, SkinConst::DialogRejectButtonSkin(), {this, &AudienceRemarkGuide::disagree},
                     Containment::Contained);
    parts::addButton(*_buttons, SkinConst::DialogParticipateButtonSkin(),
                     {this, &AudienceRemarkStartContent::participate}, Containment::Contained);

    TextFormat link = QZMobileUtil::createTextFormat({.underline = true});
    link.size = optimizeSize(16);
    link.colour = 0x1A55B8;
    _camMicSettingsLabel = parts::addLabel(*this, link, "TITLE_CAM_MIC_SETTINGS"_text);
    // The link only opens the settings; it neither takes the turn nor declines it.
    _camMicSettingsLabel->addEventListener(PointerEvent::click, {this, [] { CamMicSettingsContent::show(); }});
}

void AudienceRemarkStartContent::layout()
{
    AudienceRemarkContent::layout();
    // The label is made last, so once it is there, the buttons are too.
    if (_camMicSettingsLabel)
        placeInMiddle({descLabel.get(), _buttons.get(), _camMicSettingsLabel.get()}, optimizeSize(24));
}

void AudienceRemarkStartContent::participate()
{
    close();
    AudienceRemarkCountdownContent::show();
}

}  // namespace aulivo
