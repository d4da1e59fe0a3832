/*
 * Builds labels, buttons and pictures and hangs each into its parent. Buttons and pictures share
 * one path, which sets containment and skin before the parent receives the part.
 */
#include "app/parts.h"

#include "runtime/input/PointerEvent.h"
#include "skins/SkinBase.h"

namespace aulivo {
namespace {

template <class Part>
std::shared_ptr<Part> addSkinned(Node& parent, const SkinClassSet& skin, Containment containment)
{
    auto part = make<Part>();
    part->containment = containment;
    part->setSkin(make<SkinBase>(skin));
    parent.addChild(part);
    return part;
}

}  // namespace

std::shared_ptr<QZLabel> parts::addLabel(Node& parent, const TextFormat& format, Text text, Containment containment)
{
    // The conversion selects the overload for plain strings; passing the text unchanged would call
    // this same function again.
    return addLabel(parent, format, QString(text), containment);
}

std::shared_ptr<PushButton> parts::addButton(Node& parent, const SkinClassSet& skin, const EventHandler& onClick,
                                             Containment containment)
{
    auto button = addSkinned<PushButton>(parent, skin, containment);
    button->addEventListener(PointerEvent::click, onClick);
    return button;
}

std::shared_ptr<SkinnableComponent> parts::addPicture(Node& parent, const SkinClassSet& skin, Containment containment)
{
    return addSkinned<SkinnableComponent>(parent, skin, containment);
}

}  // namespace aulivo
