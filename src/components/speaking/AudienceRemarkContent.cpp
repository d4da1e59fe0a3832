/*
 * Gives the speaking windows their common title and a centered description, and offers derived
 * windows a way to stack their rows in the middle of the body. Derived classes call placeInMiddle
 * from their layout once their own rows exist.
 */
#include "components/speaking/AudienceRemarkContent.h"

#include "app/parts.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

AudienceRemarkContent::AudienceRemarkContent(Text description)
    : AulivoContent({.size = 0.62}), _description(description)
{
}

void AudienceRemarkContent::createChildrens()
{
    AulivoContent::createChildrens();
    setTitle(Text::TITLE_AUDIENCE_REMARK);
    descLabel = parts::addLabel(*this, QZMobileUtil::boldText(18, 0x000000, TextFormat::Align::Center), _description);
}

void AudienceRemarkContent::placeInMiddle(const std::vector<Component*>& rows, double gap)
{
    const QPointF top = contentOriginalPosition();
    const double bottom = bodyBackground->y() + bodyBackground->height();
    // Wrapping can change the label's height, so it comes before the heights are added up.
    descLabel->wrapWithin(bodyBackground->width() - optimizeSize(40));
    // Expects at least one row, as size() is unsigned. Rows of 40 and 100 with a gap of 20 make
    // 160; in a space of 400 the first starts 120 down and the second 180.
    double height = gap * static_cast<double>(rows.size() - 1);
    for (const Component* row : rows)
        height += row->height();
    double y = top.y() + (bottom - top.y() - height) / 2;
    for (Component* row : rows) {
        row->setPosition(bodyBackground->x() + (bodyBackground->width() - row->width()) / 2, y);
        y += row->height() + gap;
    }
}

}  // namespace aulivo
