#pragma once

#include "skins/SkinClassSet.h"
#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;
class QZScrollPanel;
class SkinnableComponent;

/// A text in a frame, to be scrolled when it is too long. It can have a picture on its left.
class CheckerMessageBox final : public QZContainer {
public:
    struct Look {
        double designWidth;
        QRgb ground;
        QRgb border;
        bool isBold = true;
        std::optional<SkinClassSet> icon = {};
    };

    explicit CheckerMessageBox(Look look) : _look(std::move(look)) {}

    [[nodiscard]] QString text() const;
    void setText(const QString& text);
    /// Takes its usual size. Where the window is too narrow for that, the text may have all this height.
    void fitInto(double width, double height);

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    [[nodiscard]] double iconColumn() const;

    Look _look;
    std::shared_ptr<SkinnableComponent> _icon;  // or none
    std::shared_ptr<QZScrollPanel> _messageScroller;
    std::shared_ptr<QZContainer> _messageLabelBase;
    std::shared_ptr<QZLabel> _messageLabel;
};

}  // namespace aulivo
