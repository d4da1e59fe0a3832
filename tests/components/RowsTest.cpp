/*
 * Draws each row into a picture and compares the vertical middle of its first letter with that of
 * the thing beside it, going only by which pixels are not fully transparent. Both rows pass
 * through one loop, each with its own columns to look at and its own letter size.
 */
#include <gtest/gtest.h>

#include "components/player/ChapterRow.h"
#include "components/speaking/CamMicToggleComponent.h"
#include "mobile/MobileStage.h"
#include "runtime/display/Stage.h"

namespace aulivo {
namespace {

/// The middle of what can be seen between two columns, from top to bottom.
double middleOf(const QImage& picture, int left, int right)
{
    // The first visible pixel replaces both starting values. A strip without any gives half the
    // height.
    int top = picture.height();
    int bottom = 0;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = left; x < right; ++x) {
            if (qAlpha(picture.pixel(x, y)) == 0)
                continue;
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    return (top + bottom) / 2.0;
}

TEST(Rows, haveTheirWordsLevelWithWhatStandsBesideThem)
{
    const testing::MobileStage mobile;
    const auto toggle = make<CamMicToggleComponent>("DESC_VIDEO_OFF"_text);
    toggle->setSize(300, 38);
    const auto chapter = make<ChapterRow>(ChapterRow::Place{.caption = "H"});
    chapter->setSize(300, 47);
    struct Row {
        std::shared_ptr<QZContainer> row;
        std::pair<int, int> firstLetter;
        std::pair<int, int> neighbour;
        double letterSize;
    };
    for (const Row& one : {Row{toggle, {0, 10}, {280, 300}, 16}, Row{chapter, {50, 75}, {0, 40}, 28}}) {
        SCOPED_TRACE(one.letterSize);
        one.row->layout();
        const QImage picture = drawToPicture(*one.row, QSizeF(one.row->width(), one.row->height()).toSize());
        // The tolerance grows with the letters: 1.6 pixels for size 16, 2.8 for size 28.
        EXPECT_NEAR(middleOf(picture, one.firstLetter.first, one.firstLetter.second),
                    middleOf(picture, one.neighbour.first, one.neighbour.second), one.letterSize / 10);
    }
}

}  // namespace
}  // namespace aulivo
