#pragma once

#include "runtime/kit/Component.h"
#include "ui/QZNotify.h"

namespace aulivo {

class QZLabel;

/// One notice: a text, and a smaller title above it if it has one. Texts wrap at the layer's width.
class QZNotifyWindow final : public Component {
public:
    QZNotifyWindow(QString body, QString title, const QZNotify::Style& style, double layerWidth);

protected:
    void initialize() override;

private:
    std::shared_ptr<QZLabel> addLabel(const QString& text, QRgb colour, bool bold, double size);
    void drawPanel();

    QString _body;
    QString _title;
    QZNotify::Style _style;
    double _layerWidth;
};

}  // namespace aulivo
