#pragma once

#include "runtime/display/Filter.h"
#include "runtime/kit/Component.h"
#include "runtime/text/TextFormat.h"
#include "ui/QZLabel.h"

namespace aulivo {
class QZScrollPanel;
}

/// What views are made of, each part in one line. `app/parts.h` adds those with the client's texts and skins.
/// The parent places its parts by hand, in its `layout`, unless they are `Contained` in its flow.
namespace aulivo::parts {

std::shared_ptr<QZLabel> addLabel(Node& parent, const TextFormat& format, const QString& text = {},
                                  Containment containment = Containment::Uncontained);

/// For content that may be higher than its place.
/// On a ground of one colour it can mark where there is more to see.
std::shared_ptr<QZScrollPanel> addScrollPanel(Node& parent, const std::shared_ptr<Node>& content,
                                              std::optional<QRgb> markedOnGround = {});

/// What a view that lies above others throws on them.
[[nodiscard]] Filter shadow();
/// The same in white: it sets dark pictures off from dark ground.
[[nodiscard]] Filter glow();

}  // namespace aulivo::parts
