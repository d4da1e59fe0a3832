/*
 * Draws one line of the list: an icon, a caption cut to the room that is left, and the time at the
 * right edge. Scenes and chapters differ in icon and indentation. The list tells the row through
 * `highlight` whether it is the present one, which changes the caption's colour.
 */
#include "components/player/ChapterRow.h"

#include "app/OndemandSizeUtil.h"
#include "app/parts.h"
#include "core/TimeUtils.h"
#include "ui/parts.h"

namespace aulivo {
namespace {

using OndemandSizeUtil::optimizeSize;

constexpr QRgb LABEL_COLOR_NORMAL = 0xCCCCCC;
constexpr QRgb LABEL_COLOR_HILIGHT = 0x6666FF;
constexpr QRgb LABEL_COLOR_GRAY = 0x666666;

TextFormat text(QRgb colour)
{
    return OndemandSizeUtil::plainText(28, colour);
}

}  // namespace

double ChapterRow::rowHeight()
{
    return optimizeSize(47);
}

void ChapterRow::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackground(0xFFFFFF, 0);  // unseen, but it can be touched everywhere
    _icon =
        parts::addPicture(*this, _place.isChapter ? SkinConst::ChapterListIconSkin() : SkinConst::SceneListIconSkin());
    _caption = parts::addLabel(*this, text(LABEL_COLOR_NORMAL), _place.caption);
    _time = parts::addLabel(*this, text(LABEL_COLOR_GRAY), TimeUtils::getTimeFromMilliSecond(_place.time));
}

void ChapterRow::highlight(bool isPresent)
{
    // Returns early when nothing changes. A real change needs the caption, so it must come after
    // `initialize`.
    if (std::exchange(_isPresent, isPresent) == isPresent)
        return;
    _caption->setFormat(text(isPresent ? LABEL_COLOR_HILIGHT : LABEL_COLOR_NORMAL));
    layout();
}

void ChapterRow::layout()
{
    QZContainer::layout();
    // The time is the last part to be made, so once it exists the others do, too.
    if (!_time)
        return;
    const auto middle = [this](const QZLabel& label) { return height() / 2 - label.textMiddle(); };
    _icon->setPosition(optimizeSize(_place.isChapter ? 35 : 10), (height() - _icon->height()) / 2);
    _time->setPosition(width() - optimizeSize(10) - _time->width(), middle(*_time));
    // Captions start in a common column, 65 for chapters and 50 for scenes before scaling, unless
    // a wide icon with its gap reaches further.
    const double left =
        std::max(optimizeSize(_place.isChapter ? 65 : 50), _icon->x() + _icon->width() + optimizeSize(5));
    // Fitted from the full caption each time, so it can grow again in a wider row. The time must
    // have its position by now, as it limits the width.
    _caption->setTextWithin(_place.caption, _time->x() - optimizeSize(10) - left);
    _caption->setPosition(left, middle(*_caption));
}

}  // namespace aulivo
