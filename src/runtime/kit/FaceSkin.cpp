/*
 * Draws the built-in looks of controls from a table of sizes, proportions and colours. For its
 * look, a skin makes one face per painted state and registers it under that state's name. Each
 * face redraws its shape whenever its size changes, and puts a tick or dot on top where the state
 * is a selected one.
 */
#include "runtime/kit/FaceSkin.h"

#include <map>

namespace aulivo {
namespace {

// Colours run from top to bottom; the alpha applies to fill and border alike, but not to the sign.
struct Paint {
    QRgb top;
    QRgb bottom;
    QRgb border;
    double alpha = 1;
};

// Roundness and inset are shares, so a look keeps its proportions at any size.
struct Style {
    QSizeF size;       // none: as large as the control has it
    double roundness;  // corner radius as a share of the shorter side
    double inset;      // free room at each side, as a share of the shorter side
    std::map<QString, Paint> states;
};

const Style& styleOf(FaceSkin::Look look)
{
    using Look = FaceSkin::Look;
    using State = ControlState;
    // Built at the first call and kept until the program ends, which the faces rely on: they hold
    // references into it.
    static const std::map<Look, Style> styles = {
        {Look::Plain,
         {{0, 0},
          0.18,
          0.05,
          {{State::up, {0xFFFFFF, 0xE2E4E8, 0x9AA0A8}},
           {State::down, {0x2F6FB5, 0x24588F, 0x1B4672}},
           {State::selected, {0xBFD7F0, 0xA5C5E6, 0x5B8DBF}},
           {State::disabled, {0xF2F2F2, 0xE8E8E8, 0xC4C4C4, 0.7}}}}},
        {Look::RoundedBlack,
         {{0, 0},
          0.18,
          0.05,
          {{State::up, {0x55585E, 0x16181C, 0x000000}},
           {State::down, {0x1E2024, 0x3A3D43, 0x000000}},
           {State::disabled, {0x55585E, 0x16181C, 0x000000, 0.4}}}}},
        {Look::Flat,
         {{0, 0},
          0.25,
          0,
          {{State::up, {0xE6ECF7, 0xE6ECF7, 0xE6ECF7}}, {State::down, {0xC3D0E8, 0xC3D0E8, 0xC3D0E8}}}}},
        {Look::Field,
         {{0, 0},
          0.12,
          0,
          {{State::up, {0xFFFFFF, 0xFFFFFF, 0x9AA0A8}},
           {State::focus, {0xFFFFFF, 0xFFFFFF, 0x2F6FB5}},
           {State::disabled, {0xEEEEEE, 0xEEEEEE, 0xC4C4C4}}}}},
        {Look::Tick,
         {{22, 22},
          0.18,
          0.08,
          {{State::up, {0xFFFFFF, 0xFFFFFF, 0x7C828A}},
           {State::selected, {0x2F6FB5, 0x2F6FB5, 0x24588F}},
           {State::disabled, {0xEEEEEE, 0xEEEEEE, 0xC4C4C4}},
           {State::disabledSelected, {0x9DB4CC, 0x9DB4CC, 0x8CA2B8}}}}},
        {Look::Dot,
         {{22, 22},
          0.5,
          0.08,
          {{State::up, {0xFFFFFF, 0xFFFFFF, 0x7C828A}},
           {State::selected, {0x2F6FB5, 0x2F6FB5, 0x24588F}},
           {State::disabled, {0xEEEEEE, 0xEEEEEE, 0xC4C4C4}},
           {State::disabledSelected, {0x9DB4CC, 0x9DB4CC, 0x8CA2B8}}}}},
        {Look::Track, {{200, 8}, 0.5, 0, {{State::up, {0xC8CCD2, 0xD8DBE0, 0xAEB4BC}}}}},
        {Look::Fill,
         {{200, 8},
          0.5,
          0,
          {{State::up, {0x4A8BD1, 0x2F6FB5, 0x24588F}}, {State::disabled, {0xA8ADB4, 0xA8ADB4, 0x9AA0A8}}}}},
        {Look::Thumb,
         {{28, 28},
          0.5,
          0.04,
          {{State::up, {0xFFFFFF, 0xE2E4E8, 0x7C828A}},
           {State::down, {0xE2E4E8, 0xD0D4DA, 0x2F6FB5}},
           {State::disabled, {0xEEEEEE, 0xE2E2E2, 0xC4C4C4}}}}},
    };
    // Throws for a look without an entry, so a new look needs one here.
    return styles.at(look);
}

/// One state's shape, drawn anew at each size so that corners and borders keep their form.
class Face final : public Component {
public:
    Face(const Style& style, const Paint& paint, FaceSkin::Look sign) : _style(style), _paint(paint), _sign(sign) {}

    // Draws at once instead of waiting for the next frame, as everything it needs is at hand.
    void setSize(double width, double height) override
    {
        if (width == this->width() && height == this->height())
            return;
        Component::setSize(width, height);
        const double side = std::min(width, height);
        // The extra half unit keeps the outer half of the border, which is 1 wide, inside the
        // face. A tick of 22 by 22 gets 22 * 0.08 + 0.5 = 2.26, which leaves a box of 17.48.
        const double inset = side * _style.inset + 0.5;
        const QRectF box = QRectF(0, 0, width, height).adjusted(inset, inset, -inset, -inset);
        // Cleared before the check below, so that a face shrunk to nothing doesn't keep its old
        // shape.
        graphics().clear();
        // Even without an inset, a side of 1 leaves nothing: 1 - 2 * 0.5 = 0.
        if (box.width() <= 0 || box.height() <= 0)
            return;
        // Doubled, as the rounding is given as a diameter. A roundness of 0.5 thus yields the
        // whole shorter side: a circle in a square box, else a bar with round ends.
        const double corner = 2 * _style.roundness * std::min(box.width(), box.height());
        graphics().lineStyle(1, _paint.border, _paint.alpha);
        graphics().beginFill(Gradient{.colours = {_paint.top, _paint.bottom},
                                      .alphas = {_paint.alpha, _paint.alpha},
                                      .ratios = {0, 255},
                                      .box = box,
                                      .angleDegrees = 90});
        graphics().drawRoundRect(box.x(), box.y(), box.width(), box.height(), corner, corner);
        graphics().endFill();
        // After the fill, which would otherwise cover the sign.
        drawSign(box);
    }

private:
    void drawSign(const QRectF& box)
    {
        // Takes shares of the box, from 0, 0 at the top left to 1, 1 at the bottom right, so the
        // sign grows with it.
        const auto at = [&](double x, double y) {
            return QPointF(box.x() + x * box.width(), box.y() + y * box.height());
        };
        if (_sign == FaceSkin::Look::Tick) {
            QPainterPath tick(at(0.22, 0.52));
            tick.lineTo(at(0.42, 0.72));
            tick.lineTo(at(0.78, 0.3));
            graphics().lineStyle(box.height() * 0.12, 0xFFFFFF);
            graphics().drawPath(tick);
        } else if (_sign == FaceSkin::Look::Dot) {
            // The border's line style is still set and would outline the dot.
            graphics().noLine();
            graphics().beginFill(0xFFFFFF);
            graphics().drawCircle(at(0.5, 0.5).x(), at(0.5, 0.5).y(), box.height() * 0.2);
            graphics().endFill();
        }
    }

    // Both point into the static table, so they outlive the face.
    const Style& _style;
    const Paint& _paint;
    FaceSkin::Look _sign;  // a tick, a dot or, for any other look, none
};

}  // namespace

QRectF FaceSkin::layoutRect() const
{
    // Keeps a field's content 6 away from the left and right edges: of a width of 200, 188 remain.
    const double border = _look == Look::Field ? 6 : 0;
    return Skin::layoutRect().adjusted(border, 0, -border, 0);
}

void FaceSkin::createStates()
{
    const Style& style = styleOf(_look);
    for (const auto& [state, paint] : style.states) {
        // The sign goes to the selected states alone; the others get `Plain`, for which `drawSign`
        // does nothing.
        const bool isOn = state == ControlState::selected || state == ControlState::disabledSelected;
        const auto face = make<Face>(style, paint, isOn ? _look : Look::Plain);
        // For looks of size 0, 0 this changes nothing, and the face stays empty until it is given
        // a size.
        face->setSize(style.size.width(), style.size.height());
        setStateNode(state, face);
    }
}

}  // namespace aulivo
