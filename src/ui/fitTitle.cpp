#include "ui/fitTitle.h"

#include "ui/QZLabel.h"

namespace aulivo {

void fitTitle(QZLabel& title, const QRectF& bar, double from, double to)
{
    const double scale = std::min(1.0, (to - from) / std::max(1.0, title.textWidth()));
    title.setScaleX(scale);
    title.setScaleY(scale);
    const QSizeF text = QSizeF(title.textWidth(), title.textHeight()) * scale;
    const double aboveText = (title.textField()->y() + TextField::margin) * scale;
    title.setPosition(std::max(from, std::min(bar.center().x() - text.width() / 2, to - text.width())),
                      bar.center().y() - text.height() / 2 - aboveText);
}

}  // namespace aulivo
