/*
 * Offers one-call helpers that create a label, a button or a skinned picture, add it to the given
 * parent and return it for further setup. Without a stated containment the part is uncontained.
 */
#pragma once

#include "app/Text.h"
#include "runtime/kit/PushButton.h"
#include "skins/SkinConst.h"
#include "ui/parts.h"

/// For example: "parts::addButton(*this, SkinConst::PlaySkin(), {this, &PlayerControls::play})".
namespace aulivo::parts {

std::shared_ptr<QZLabel> addLabel(Node& parent, const TextFormat& format, Text text,
                                  Containment containment = Containment::Uncontained);
std::shared_ptr<PushButton> addButton(Node& parent, const SkinClassSet& skin, const EventHandler& onClick,
                                      Containment containment = Containment::Uncontained);
std::shared_ptr<SkinnableComponent> addPicture(Node& parent, const SkinClassSet& skin,
                                               Containment containment = Containment::Uncontained);

}  // namespace aulivo::parts
