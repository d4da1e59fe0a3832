/*
 * Declares a node that draws a picture from its description instead of holding pixels. draw()
 * merely reports that the content changed; the drawing itself is done in paintContent(), which is
 * const and works from the fields set at construction, the node's size and the clock.
 */
#pragma once

#include "runtime/kit/Component.h"
#include "runtime/time/Pulse.h"
#include "skins/Captions.h"
#include "skins/SkinPicture.h"

namespace aulivo {

/// Shows one look of a picture, drawn anew at whatever size it is given.
class PictureNode final : public Component {
public:
    PictureNode(const SkinPicture& picture, PictureLook look, QString locale);

protected:
    void initialize() override;
    void enteredStage() override;
    void leftStage() override;
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override { return {0, 0, width(), height()}; }
    void draw() override { contentChanged(); }

private:
    [[nodiscard]] bool isMoving() const;
    [[nodiscard]] double unit() const;  ///< of the design, at the present size
    void paintPlate(QPainter& painter) const;
    void paintContents(QPainter& painter) const;
    void paintSign(QPainter& painter, const QRectF& box) const;
    [[nodiscard]] QString caption() const { return captions::find(QString::fromUtf8(_picture.caption), _locale); }
    QRectF fitCaption(QPainter& painter, const QRectF& box, int alignment) const;
    void paintCaption(QPainter& painter, const QRectF& box, int alignment) const;
    void drawCaption(QPainter& painter, const QRectF& box, int alignment) const;  ///< in the font that was fitted
    void paintSwitch(QPainter& painter) const;
    void paintPointer(QPainter& painter) const;
    void paintSpinner(QPainter& painter) const;
    void paintCountdown(QPainter& painter) const;

    // Held by reference, like the style, so both have to outlive the node.
    const SkinPicture& _picture;
    const PictureStyle& _style;
    // A copy, as the focus look changes its border.
    PictureTint _tint;
    PictureLook _look;
    QString _locale;
    // Set between entering and leaving the stage, and just for pictures that move.
    std::shared_ptr<Pulse> _movement;
    // In milliseconds of uptime; spinner and countdown measure from here.
    std::int64_t _madeAt;
};

}  // namespace aulivo
