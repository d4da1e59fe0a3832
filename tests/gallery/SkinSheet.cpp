/*
 * Lays out the skins in four columns, each skin as a grey name with its pictures in a row below. A
 * skin goes into the column that is shortest so far, and the sheet ends up as high as the longest
 * one.
 */
#include "gallery/SkinSheet.h"

#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "ui/QZLabel.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {
namespace {

constexpr int columns = 4;
constexpr double columnWidth = 470;
constexpr double largest = 150;

/// Stretched pictures, as windows are, show in a small piece.
std::shared_ptr<Node> fit(const std::shared_ptr<PictureNode>& picture)
{
    if (picture->width() > largest)
        picture->setWidth(largest);
    // A height of 300 becomes 150, one of 100 is set to 100 again, and one of 75 or less is left
    // alone.
    if (picture->height() > largest / 2)
        picture->setHeight(std::min(picture->height(), largest));
    return picture;
}

}  // namespace

void SkinSheet::initialize()
{
    Component::initialize();
    std::array<double, columns> bottoms{};
    for (const QString& name : SkinConst::names()) {
        const auto column = std::ranges::min_element(bottoms) - bottoms.begin();
        const double left = 8 + column * columnWidth;
        const auto label = make<TextField>();
        label->setFormat({.size = 11, .colour = 0x888888});
        label->setAutoSize(TextField::AutoSize::Left);
        label->setText(name);
        label->setPosition(left, bottoms[column]);
        addChild(label);

        const auto skin = *SkinConst::data().find(name);
        double x = left;
        double height = 0;
        for (const SkinImage& image : {skin.upClass, skin.downClass, skin.overClass, skin.disabledClass,
                                       skin.selectedUpClass, skin.selectedDisabledClass}) {
            if (!image)
                continue;
            const auto node = fit(image.create());
            // The first picture that would cross into the next column ends the row, and the states
            // after it are left out.
            if (x + node->width() > left + columnWidth)
                break;
            node->setPosition(x, bottoms[column] + 18);
            addChild(node);
            x += node->width() + 6;
            height = std::max(height, node->height());
        }
        // The pictures begin 18 below the name, so 26 leaves 8 free before the next name.
        bottoms[column] += height + 26;
    }
    setSize(columns * columnWidth, *std::ranges::max_element(bottoms));
}

}  // namespace aulivo
