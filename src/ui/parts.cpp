#include "ui/parts.h"

namespace aulivo {

std::shared_ptr<QZLabel> parts::addLabel(Node& parent, const TextFormat& format, const QString& text,
                                         Containment containment)
{
    auto label = make<QZLabel>();
    label->containment = containment;
    label->setFormat(format);
    label->setText(text);
    parent.addChild(label);
    return label;
}

}  // namespace aulivo
