/*
 * Turns a list of resolutions into a row of buttons and the chosen button into an event.
 * setResolution() rebuilds the row from nothing; each button carries an int key, a height in
 * pixels or one of the special keys, and didChoose() maps that key to ON, OFF or ABR. The height
 * that plays is kept apart from the choice, since it does no more than change the face of the
 * automatic button.
 */
#include "components/player/OndemandAbrControllerComponent.h"

#include "components/player/AdaptiveBitrateSelectEvent.h"
#include "runtime/kit/CheckBox.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {
namespace {

/// Every other key is a resolution.
enum Key : int { KEY_AUTO = 0, KEY_ON = -1, KEY_OFF = -2 };

struct Faces {
    SkinClassSet chosen;
    SkinClassSet playing;  ///< of the button that leaves the choice to the line
};

const std::map<int, Faces>& faces()
{
    static const std::map<int, Faces> faces = {
        {1080, {SkinConst::Abr1080pButtonSkin(), SkinConst::AbrAuto1080pButtonSkin()}},
        {720, {SkinConst::Abr720pButtonSkin(), SkinConst::AbrAuto720pButtonSkin()}},
        {480, {SkinConst::Abr480pButtonSkin(), SkinConst::AbrAuto480pButtonSkin()}},
        {360, {SkinConst::Abr360pButtonSkin(), SkinConst::AbrAuto360pButtonSkin()}},
        {240, {SkinConst::Abr240pButtonSkin(), SkinConst::AbrAuto240pButtonSkin()}},
    };
    return faces;
}

}  // namespace

void OndemandAbrControllerComponent::setResolution(const std::vector<double>& resolutions, double fixedResolution,
                                                   bool useCDN)
{
    clearChoices();
    // An empty pointer marks a row of just on and off; showPlayingResolution() relies on that to
    // leave such a row alone.
    _autoButton.reset();
    // Resolutions {720, 360} with nothing fixed and a CDN give auto, 720, 360 and off; {720} alone
    // gives on and off.
    const bool hasChoice = resolutions.size() > 1 && fixedResolution == 0 && useCDN;
    if (hasChoice) {
        _autoButton = addChoice(KEY_AUTO, SkinConst::AbrAutoButtonSkin());
        for (const double resolution : resolutions) {
            const int height = static_cast<int>(resolution);
            const auto face = faces().find(height);
            if (face != faces().end())
                addChoice(height, face->second.chosen);
            else
                addChoice(height, SkinClassSet())->setLabel(QString::number(height));
        }
    } else {
        addChoice(KEY_ON, SkinConst::AbrOnButtonSkin());
    }
    addChoice(KEY_OFF, SkinConst::AbrOffButtonSkin());
    selectButton(hasChoice ? KEY_AUTO : KEY_ON);
    layout();
}

void OndemandAbrControllerComponent::setPlayingResolution(int height)
{
    if (std::exchange(_playingResolution, height) != height)
        showPlayingResolution();
}

void OndemandAbrControllerComponent::showPlayingResolution()
{
    if (!_autoButton)
        return;
    const auto face = faces().find(_playingResolution);
    // With 720 playing, the button shows the 720 face while auto is chosen, and the plain one once
    // 360 is chosen or a height without a face, such as 540, plays.
    const bool isTold = selectedKey() == KEY_AUTO && face != faces().end();
    _autoButton->setSkin(make<SkinBase>(isTold ? face->second.playing : SkinConst::AbrAutoButtonSkin()));
}

void OndemandAbrControllerComponent::didChoose(int key)
{
    using Select = AdaptiveBitrateSelectEvent;
    // The face depends on selectedKey(), so the new key has to be selected before this is called.
    // KEY_AUTO ends in the last branch and is sent as ABR with 0.
    showPlayingResolution();
    if (key == KEY_ON)
        dispatchEvent(make<Select>(Select::ON));
    else if (key == KEY_OFF)
        dispatchEvent(make<Select>(Select::OFF));
    else
        dispatchEvent(make<Select>(Select::ABR, selectedResolution()));
}

}  // namespace aulivo
