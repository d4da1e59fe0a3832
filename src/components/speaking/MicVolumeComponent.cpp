/*
 * Makes a labelled slider for the microphone's gain and hands its value to the microphone manager
 * during a drag. The row keeps no gain of its own: the slider starts from the manager's value and
 * writes back to it.
 */
#include "components/speaking/MicVolumeComponent.h"

#include "app/parts.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void MicVolumeComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _label = parts::addLabel(*this, QZMobileUtil::boldText(16), "DESC_VOLUME_SLIDER"_text);
    _slider = make<QZSlider>();
    _slider->containment = Containment::Uncontained;
    _slider->setTrackSkin(make<SkinBase>(SkinConst::MicVolumeBgSkin()));
    _slider->setFillSkin(make<SkinBase>(SkinConst::MicVolumeSkin()));
    _slider->setThumbSkin(make<SkinBase>(SkinConst::MicVolumeKnobSkin()));
    // Set before the listeners are added, so that opening the row does not itself change the gain.
    _slider->setValue(LocalMobileMicrophoneManager::gain());
    // All four send the slider's present value, so whichever comes last leaves the gain where the
    // slider stands.
    for (const QString& touch : {Slider::dragStarted, Slider::moved, Slider::dragEnded, Slider::dragTaken})
        _slider->addEventListener(touch,
                                  {this, [this] { LocalMobileMicrophoneManager::changeGain(_slider->value()); }});
    addChild(_slider);
    setSize(optimizeSize(320), std::max(_label->height(), _slider->height()));
}

void MicVolumeComponent::layout()
{
    QZContainer::layout();
    if (!_slider)
        return;
    // The slider gives way to the text. With sizes unscaled and a label 80 wide, a row of 378
    // leaves it 378 - 80 - 11 = 287; a row of 555 would leave 464, so it stops at 320.
    _slider->setWidth(std::min(optimizeSize(320), width() - _label->width() - optimizeSize(11)));
    _slider->setPosition(width() - _slider->width(), (height() - _slider->height()) / 2);
    _label->setPosition(0, height() / 2 - _label->textMiddle());
}

}  // namespace aulivo
