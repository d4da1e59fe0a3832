/*
 * Paints one look of a skin picture from its table entry, its style and a tint. The constructor
 * settles the colours and initialize() takes the design size; after that paintContent() draws the
 * plate first and over it what the family calls for. Measures are shares of the present size, or
 * design units multiplied by unit(). Spinner and countdown keep no frame counter: a pulse asks for
 * repaints while the node is on stage, and each repaint works out its frame from the clock and
 * _madeAt.
 */
#include "skins/PictureNode.h"

#include <QFontDatabase>
#include <QPainter>

#include "runtime/text/Fonts.h"
#include "runtime/time/Clock.h"
#include "skins/Palette.h"

/// Outside all namespaces, where Qt's resources are.
static void loadSigns()
{
    // Registers the embedded files by hand, as Qt needs when they come from a static library; the
    // font's ":/" path can be read after that.
    Q_INIT_RESOURCE(signs);
    QFontDatabase::addApplicationFont(":/skins/signs.ttf");
}

namespace aulivo {
namespace {

constexpr int spinnerSteps = 12;
constexpr int spinnerStepMs = 90;
constexpr int countdownMs = 3000;

QFont signFont(double size)
{
    static const bool loaded = (loadSigns(), true);
    Q_UNUSED(loaded)
    QFont font(QStringLiteral("Material Icons"));
    font.setPixelSize(std::max(1, qRound(size)));
    font.setHintingPreference(QFont::PreferNoHinting);
    return font;
}

QPainterPath outlineOf(PictureShape shape, const QRectF& box, double corner)
{
    QPainterPath path;
    const double half = std::min(box.width(), box.height()) / 2;
    if (shape == PictureShape::Pill) {
        path.addRoundedRect(box, half, half);
    } else if (shape == PictureShape::Top) {
        // The two boxes overlap. Winding fill joins them, where the default odd-even rule would
        // leave a hole, and simplified() removes the inner edges, which the border pen would
        // otherwise trace.
        path.setFillRule(Qt::WindingFill);
        path.addRoundedRect(box, corner, corner);
        path.addRect(box.adjusted(0, std::min(corner, box.height()), 0, 0));
        path = path.simplified();
    } else {
        path.addRoundedRect(box, corner, corner);
    }
    return path;
}

QColor colour(QRgb value)
{
    return QColor::fromRgba(value);
}

}  // namespace

PictureNode::PictureNode(const SkinPicture& picture, PictureLook look, QString locale)
    : _picture(picture),
      _style(PictureStyle::of(picture.family)),
      _tint(_style.tint(look)),
      _look(look),
      _locale(std::move(locale)),
      _madeAt(clock::uptimeMs())
{
    // Focus keeps the colours of the up look and changes the border alone. _tint is a copy, so the
    // shared style stays as it is.
    if (look == PictureLook::Focus) {
        _tint = _style.up;
        _tint.border = palette::chosen;
    }
}

void PictureNode::initialize()
{
    Component::initialize();
    setSize(_picture.width, _picture.height);
}

bool PictureNode::isMoving() const
{
    return _picture.family == PictureFamily::Spinner || _picture.family == PictureFamily::Countdown;
}

void PictureNode::enteredStage()
{
    Component::enteredStage();
    if (!isMoving())
        return;
    // The spinner changes once in a step of 90 ms, the countdown's ring at every moment, so the
    // latter is repainted every 40 ms.
    _movement = make<Pulse>(_picture.family == PictureFamily::Spinner ? spinnerStepMs : 40);
    _movement->addEventListener(Timer::timer, {this, [this] { contentChanged(contentBounds()); }});
    _movement->start();
}

void PictureNode::leftStage()
{
    // Entering the stage again makes a new pulse, but _madeAt stays, so a countdown goes on by the
    // clock and does not start over.
    _movement = nullptr;
    Component::leftStage();
}

void PictureNode::paintContent(QPainter& painter) const
{
    if (width() <= 0 || height() <= 0)
        return;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    paintPlate(painter);
    switch (_picture.family) {
    case PictureFamily::Switch: paintSwitch(painter); break;
    case PictureFamily::Pointer: paintPointer(painter); break;
    case PictureFamily::Spinner: paintSpinner(painter); break;
    case PictureFamily::Countdown: paintCountdown(painter); break;
    default: paintContents(painter);
    }
    painter.restore();
}

double PictureNode::unit() const
{
    // The smaller ratio keeps the design inside the node: a picture of 76 by 33 shown at 152 by 99
    // gives min(2, 3) = 2.
    return std::min(width() / _picture.width, height() / _picture.height);
}

void PictureNode::paintPlate(QPainter& painter) const
{
    if (_style.shape == PictureShape::None)
        return;
    const bool hasBorder = qAlpha(_tint.border) > 0;
    // Whole pixels, at least one: at unit 1.5 a focus border is floor(3) = 3 wide, another
    // floor(1.5) = 1. The box shrinks by half of it, so the stroke stays within the bounds.
    const double line = hasBorder ? std::max(1.0, std::floor(unit() * (_look == PictureLook::Focus ? 2 : 1))) : 0;
    QRectF box = contentBounds().adjusted(line / 2, line / 2, -line / 2, -line / 2);
    auto shape = _style.shape;
    if (shape == PictureShape::Middle) {
        const double height = std::max(2.0, box.height() * _style.signShare);
        box = {box.x(), box.center().y() - height / 2, box.width(), height};
        shape = PictureShape::Pill;
    }
    painter.setPen(hasBorder ? QPen(colour(_tint.border), line) : QPen(Qt::NoPen));
    painter.setBrush(colour(_tint.plate));
    painter.drawPath(outlineOf(shape, box, _style.corner * unit()));
}

void PictureNode::paintContents(QPainter& painter) const
{
    const bool hasSign = *_picture.sign != 0;
    const bool hasCaption = *_picture.caption != 0;
    const double margin = 6 * unit();
    const QRectF box = contentBounds();
    const double signSize = std::min(box.width(), box.height()) * _style.signShare;

    if (hasSign && !hasCaption) {
        paintSign(painter, QRectF(box.center() - QPointF(signSize, signSize) / 2, QSizeF(signSize, signSize)));
    } else if (!hasSign && hasCaption) {
        paintCaption(painter, box.adjusted(margin, margin / 2, -margin, -margin / 2), Qt::AlignCenter);
    } else if (hasSign && (_picture.family == PictureFamily::Tile || _picture.family == PictureFamily::SmallTile)) {
        const double top = box.height() * 0.14;
        paintSign(painter, {box.center().x() - signSize / 2, top, signSize, signSize});
        paintCaption(painter, box.adjusted(margin, top + signSize, -margin, -margin), Qt::AlignCenter);
    } else if (hasSign) {
        // The room is what remains when the sign stands at its leftmost place, 2 * margin. With
        // width 220, margin 6 and sign 20 it runs from 38 to 214. A caption 80 wide puts the sign
        // at (220 - 20 - 6 - 80) / 2 = 57; one that takes all 176 would give 9, so the sign stays
        // at 12 and the caption begins at 38 again.
        const QRectF room = box.adjusted(3 * margin + signSize, 0, -margin, 0);
        const double captionWidth = fitCaption(painter, room, Qt::AlignLeft).width();
        const double left = std::max(2 * margin, (box.width() - signSize - margin - captionWidth) / 2);
        // Has to come before paintSign(), which replaces the font that fitCaption() left in the
        // painter.
        drawCaption(painter, {left + signSize + margin, 0, room.width(), box.height()},
                    Qt::AlignVCenter | Qt::AlignLeft);
        paintSign(painter, {left, box.center().y() - signSize / 2, signSize, signSize});
    }
}

void PictureNode::paintSign(QPainter& painter, const QRectF& box) const
{
    const bool isChosen = _look == PictureLook::Selected && *_picture.chosenSign != 0;
    painter.setFont(signFont(box.height()));
    painter.setPen(colour(_tint.ink));
    // The sign is a word such as "play_arrow", which the Material Icons font shows as a single
    // glyph by ligature.
    painter.drawText(box, Qt::AlignCenter | Qt::TextDontClip,
                     QString::fromLatin1(isChosen ? _picture.chosenSign : _picture.sign));
}

/// Chooses the largest font, up to the style's, with which the caption has room in the box. Returns what it takes.
QRectF PictureNode::fitCaption(QPainter& painter, const QRectF& box, int alignment) const
{
    const QString text = caption();
    double size = std::max(_style.captionSize, 12.0) * unit();
    QRectF taken;
    // Runs at least once, so the painter has a caption font afterwards even at tiny sizes. Each
    // miss takes one off: from 14 it tries 14, 13 and so on down to 5, then gives up, and the
    // returned box may still be larger than the room.
    do {
        painter.setFont(fonts::find({.family = captions::find(u"captionFont"_s, _locale), .size = size, .bold = true}));
        taken = painter.boundingRect(box, alignment | Qt::TextWordWrap, text);
        size -= 1;
    } while (size > 4 && (taken.width() > box.width() || taken.height() > box.height()));
    return taken;
}

void PictureNode::paintCaption(QPainter& painter, const QRectF& box, int alignment) const
{
    fitCaption(painter, box, alignment);
    drawCaption(painter, box, alignment);
}

void PictureNode::drawCaption(QPainter& painter, const QRectF& box, int alignment) const
{
    painter.setPen(colour(_tint.ink));
    painter.drawText(box, alignment | Qt::TextWordWrap, caption());
}

void PictureNode::paintSwitch(QPainter& painter) const
{
    const double inset = height() * 0.1;
    const double side = height() - 2 * inset;
    const bool isOn = _look == PictureLook::Selected || _look == PictureLook::SelectedDisabled;
    // At 76 by 38 the inset is 3.8 and the knob 30.4 wide, so it stands at 3.8 when off and at
    // 41.8 when on.
    const double left = isOn ? width() - inset - side : inset;
    painter.setPen(Qt::NoPen);
    painter.setBrush(colour(_tint.ink));
    painter.drawEllipse(QRectF(left, inset, side, side));
}

void PictureNode::paintPointer(QPainter& painter) const
{
    const double side = std::min(width(), height());
    painter.setPen(QPen(colour(_tint.border), side * 0.08));
    painter.setBrush(colour(_tint.ink));
    painter.drawEllipse(contentBounds().center(), side * 0.3, side * 0.3);
}

void PictureNode::paintSpinner(QPainter& painter) const
{
    const double side = std::min(width(), height());
    // Whole steps since the node was made, wrapped to one turn: after 1200 ms 1200 / 90 = 13, and
    // 13 % 12 = 1, a turn of 30 degrees. Wrapping before the cast keeps the number small enough
    // for an int.
    const auto first = static_cast<int>((clock::uptimeMs() - _madeAt) / spinnerStepMs % spinnerSteps);
    painter.translate(contentBounds().center());
    painter.rotate(360.0 / spinnerSteps * first);
    for (int i = 0; i < spinnerSteps; ++i) {
        QColor ink = colour(_tint.ink);
        ink.setAlphaF((i + 1.0F) / spinnerSteps);
        painter.rotate(360.0 / spinnerSteps);
        painter.setPen(QPen(ink, side * 0.09, Qt::SolidLine, Qt::RoundCap));
        painter.drawLine(QPointF(0, -side * 0.24), QPointF(0, -side * 0.43));
    }
}

void PictureNode::paintCountdown(QPainter& painter) const
{
    const int left = countdownMs - static_cast<int>(std::min<std::int64_t>(clock::uptimeMs() - _madeAt, countdownMs));
    const double side = std::min(width(), height());
    const QRectF ring = QRectF(-side / 2, -side / 2, side, side).translated(contentBounds().center());
    const double line = side * 0.06;
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(colour(palette::chosen), line, Qt::SolidLine, Qt::RoundCap));
    // Qt counts in sixteenths of a degree, from three o'clock and counter-clockwise. The arc thus
    // starts at the top, and with 1500 ms left it spans 2880, half the ring.
    painter.drawArc(ring.adjusted(line, line, -line, -line), 90 * 16, 360 * 16 * left / countdownMs);
    painter.setFont(fonts::find({.size = side * 0.5, .bold = true}));
    painter.setPen(colour(_tint.ink));
    // Rounds up, so 3000 to 2001 ms show 3 and 2000 shows 2; the max keeps a 1 standing when no
    // time is left.
    painter.drawText(contentBounds(), Qt::AlignCenter, QString::number(std::max(1, (left + 999) / 1000)));
}

}  // namespace aulivo
