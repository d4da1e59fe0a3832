/*
 * Puts an on and an off button in a row, with on chosen at first, and passes the key that
 * didChoose() gets on as a boolean.
 */
#include "components/player/OndemandAudioControllerComponent.h"

#include "skins/SkinConst.h"

namespace aulivo {
namespace {

enum Key : int { KEY_OFF, KEY_ON };

}  // namespace

void OndemandAudioControllerComponent::initialize()
{
    ChoiceRow::initialize();
    addChoice(KEY_ON, SkinConst::AbrOnButtonSkin());
    addChoice(KEY_OFF, SkinConst::AbrOffButtonSkin());
    selectButton(KEY_ON);
}

void OndemandAudioControllerComponent::didChoose(int key)
{
    dispatchEvent(CHANGE, key == KEY_ON);
}

}  // namespace aulivo
