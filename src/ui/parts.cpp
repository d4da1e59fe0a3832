#include "ui/parts.h"

#include "ui/QZMobileUtil.h"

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

Filter parts::shadow()
{
    using QZMobileUtil::optimizeSize;
    return Filter::dropShadow(optimizeSize(2), 90, QColor(0, 0, 0, 178), optimizeSize(15), 1.2);
}

}  // namespace aulivo
