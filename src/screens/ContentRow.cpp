/*
 * Draws a list row with an icon, a title and a button, and leaves the rest to derived rows. For a
 * row with data, draw paints the ground and calls showContent, which is expected to call show and
 * then placeFact. Taps on the title and on the button both end in choose, with a different flag.
 */
#include "screens/ContentRow.h"

#include "app/parts.h"
#include "runtime/input/PointerEvent.h"
#include "skins/Palette.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

namespace {

double edge()
{
    return optimizeSize(15);
}

double titleHeight()
{
    return optimizeSize(35);
}

}  // namespace

void ContentRow::initialize()
{
    CellRenderer::initialize();
    _icon = parts::addPicture(*this, SkinConst::OndemandIconSkin());
    _title = parts::addLabel(*this, boldText(17, 0x3B5998));
    _title->setMultiline(false);
    // Without automatic sizing the label keeps the size that show gives it.
    _title->setAutoSize(TextField::AutoSize::None);
    _title->addEventListener(PointerEvent::click, {this, [this] { choose(false); }});
    _viewingButton = parts::addButton(*this, SkinConst::ViewingButtonSkin(), {this, [this] { choose(true); }});
}

std::shared_ptr<QZLabel> ContentRow::addFact()
{
    return parts::addLabel(*this, boldText(14, 0x444444));
}

void ContentRow::draw()
{
    // A row may be without data; its children are then hidden and the old drawing is cleared
    // before the early return.
    const bool hasContent = !data().isNothing();
    for (int i = 0; i < childCount(); ++i)
        childAt(i)->setVisible(hasContent);
    graphics().clear();
    if (!hasContent)
        return;
    drawGround();
    showContent();
}

void ContentRow::drawGround()
{
    const auto fill = [this](QRgb colour, double y, double height) {
        graphics().beginFill(colour);
        graphics().drawRect(0, y, width(), height);
        graphics().endFill();
    };
    // The page colour goes first, as the two lines are painted over it: in a row 65 high, grey at
    // 63 and white at 64.
    fill(palette::page, 0, height());
    fill(0xC4C4C4, height() - 2, 1);
    fill(0xFFFFFF, height() - 1, 1);
}

void ContentRow::show(const SkinClassSet& icon, const QString& title, const SkinClassSet& viewingButton)
{
    // Skins are set before anything is placed, because the positions below depend on their sizes.
    _icon->setSkin(make<SkinBase>(icon));
    _icon->setPosition(edge(), (titleHeight() - _icon->height()) / 2 + optimizeSize(3));
    _viewingButton->setSkin(make<SkinBase>(viewingButton));
    _viewingButton->setPosition(width() - _viewingButton->width() - edge(), (height() - _viewingButton->height()) / 2);

    // The 40 covers both edges of 15, the 5 between icon and title, and 5 left free before the
    // button.
    const double room = width() - _icon->width() - _viewingButton->width() - optimizeSize(40);
    _title->setTextWithin(title, room);
    _title->setPosition(_icon->x() + _icon->width() + optimizeSize(5), optimizeSize(3));
    _title->setSize(room, titleHeight());
}

void ContentRow::placeFact(QZLabel& fact, const QString& text, double left)
{
    fact.setText(text);
    fact.setPosition(left + edge(), titleHeight());
    // Relies on show having placed the button. Text wider than the room is shrunk in both
    // directions: 120 in a room of 90 gets the scale 0.75. Shorter text stays at 1, and the inner
    // max keeps an empty text from dividing by zero.
    const double room = _viewingButton->x() - fact.x() - optimizeSize(5);
    fact.setScaleX(std::min(1.0, room / std::max(1.0, fact.textWidth())));
    fact.setScaleY(fact.scaleX());
}

}  // namespace aulivo
