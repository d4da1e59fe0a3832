#pragma once

#include "runtime/kit/Component.h"
#include "ui/QZNotify.h"

namespace aulivo {

class QZLabel;

/// One notice: a text, and a smaller title above it if it has one.
class QZNotifyWindow final : public Component {
public:
    QZNotifyWindow(QString body, QString title, const QZNotify::Style& style);

    void wrapWithin(double layerWidth);

protected:
    void initialize() override;

private:
    std::shared_ptr<QZLabel> addLabel(const QString& text, QRgb colour, bool bold, double size);
    void drawPanel();

    QString _bodyText;
    QString _titleText;
    QZNotify::Style _style;
    std::shared_ptr<Node> _background;  // none: a drawn panel
    std::shared_ptr<QZLabel> _body;
    std::shared_ptr<QZLabel> _title;  // or none
    double _layerWidth = 0;
};

}  // namespace aulivo
