/*
 * Checks the skins by what they draw and how large they are: pictures are rendered and their
 * pixels looked at, or nodes are asked for their sizes. The tests share state of the whole
 * process, namely the singletons, the language that SkinConst was created with and the scale of
 * QZMobileUtil. A test that depends on language or scale therefore sets it first, and the fixture
 * puts the scale back.
 */
#include <gtest/gtest.h>

#include "core/LanguageType.h"
#include "mobile/MobileStage.h"
#include "runtime/kit/ControlState.h"
#include "runtime/object/Singletons.h"
#include "skins/PictureNode.h"
#include "skins/PopoverPanelSkin.h"
#include "skins/SeekBarFillSkin.h"
#include "skins/SeekBarThumbSkin.h"
#include "skins/SeekBarTrackSkin.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "skins/TextInputSkin.h"
#include "support/waitFor.h"
#include "ui/QZMobileUtil.h"
#include "ui/Seekbar.h"

namespace aulivo {
namespace {

// The scale is static and would outlast the test that set it, so the sizes expected by later tests
// would no longer hold.
class SkinsTest : public ::testing::Test {
protected:
    ~SkinsTest() override { QZMobileUtil::setOptimizeScale(0); }

    testing::MobileStage mobile;
};

// One pixel that is not fully transparent is enough; a picture without pixels shows nothing.
bool showsSomething(const QImage& picture)
{
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            if (qAlpha(picture.pixel(x, y)) > 0)
                return true;
        }
    }
    return false;
}

TEST_F(SkinsTest, everySkinHasPicturesInEveryLanguage)
{
    // A lower bound: skins may be added without a change here, but not fall below this number.
    EXPECT_GE(SkinConst::names().size(), 146);
    for (const QString& locale : LanguageType::ALL) {
        // Each language starts without the singletons of the one before.
        Singletons::clear();
        SkinConst::create(locale);
        for (const QString& name : SkinConst::names()) {
            const auto skin = SkinConst::data().find(name);
            // Has to stop the test, as the lines below dereference the skin; an empty picture, by
            // contrast, is reported and the loop goes on.
            ASSERT_TRUE(skin && skin->upClass) << qUtf8Printable(name);
            const auto up = skin->upClass.create();
            EXPECT_TRUE(showsSomething(drawToPicture(*up, QSize(up->width(), up->height()))))
                << qUtf8Printable(locale + name);
        }
    }
    // A name that is not among the skins must give an empty result.
    EXPECT_FALSE(SkinConst::data().find("Questionnaire13ButtonSkin"));
}

// Compares the middle three fifths of a row with their first pixel: for a width of 100 these are
// the columns 20 to 79. The sides are left out, so rounded corners do not count, while a caption
// that reaches into the row shows as a second colour.
bool isOfOneColour(const QImage& picture, int y)
{
    for (int x = picture.width() / 5; x < picture.width() * 4 / 5; ++x) {
        if (picture.pixel(x, y) != picture.pixel(picture.width() / 5, y))
            return false;
    }
    return true;
}

TEST_F(SkinsTest, captionsKeepOffTheEdgesOfTheirButtons)
{
    for (const QString& locale : LanguageType::ALL) {
        for (const SkinPicture& picture : SkinPicture::all()) {
            // The caption is text that ends with a zero, so a zero at its start means that there
            // is none to check.
            if (*picture.caption == 0)
                continue;
            const auto button = make<PictureNode>(picture, PictureLook::Up, locale);
            const QImage drawn = drawToPicture(*button, button->bounds().size().toSize());
            // Counted from both edges: in a picture 40 high these are the rows 2 and 3, and 37 and
            // 36.
            for (const int line : {2, 3})
                EXPECT_TRUE(isOfOneColour(drawn, line) && isOfOneColour(drawn, drawn.height() - 1 - line))
                    << qUtf8Printable(locale) << ", " << qUtf8Printable(QString::fromUtf16(picture.name)) << ", line "
                    << line;
        }
    }
}

TEST_F(SkinsTest, statesSharePicturesAsTheirControlsNeedIt)
{
    const SkinConst& skins = SkinConst::data();
    const SkinClassSet answer = skins.Questionnaire07ButtonSkin();
    // Equal classes mean that two states share one picture.
    EXPECT_EQ(answer.downClass, answer.selectedDisabledClass);
    EXPECT_NE(answer.upClass, answer.disabledClass);
    const SkinClassSet reload = skins.ReloadIconButtonSkin();
    EXPECT_EQ(reload.overClass, reload.downClass);
    // A state without a picture of its own has an empty class.
    EXPECT_FALSE(reload.disabledClass);
    EXPECT_EQ(skins.ChapterListIconSkin(), skins.SceneListIconSkin());
    EXPECT_EQ(skins.DocumentNextButtonDisabledSkin().upClass, skins.DocumentNextButtonSkin().disabledClass);
    // Both buttons look alike until they are selected; only then do their pictures differ.
    EXPECT_EQ(skins.AbrAuto720pButtonSkin().upClass, skins.AbrAutoButtonSkin().upClass);
    EXPECT_NE(skins.AbrAuto720pButtonSkin().selectedUpClass, skins.AbrAutoButtonSkin().selectedUpClass);
}

TEST_F(SkinsTest, skinsTakeTheDevicesSize)
{
    QZMobileUtil::setOptimizeScale(QZMobileUtil::SCALE_262);
    const SkinClassSet play = SkinConst::PlaySkin();
    const auto skin = make<SkinBase>(play);
    // The same skin is 62 wide without the scale, as checked below.
    EXPECT_EQ(QSizeF(skin->width(), skin->height()), QSizeF(163, 163));
    EXPECT_NE(skin->stateNode(ControlState::down), skin->stateNode(ControlState::focus));
    EXPECT_EQ(skin->stateNode(ControlState::selected), nullptr);
    // With false the skin ignores the scale, although it is still set.
    const auto unscaled = make<SkinBase>(play, false);
    EXPECT_EQ(unscaled->width(), 62);
    unscaled->setSize(30, 20);
    // A size given to the skin also holds for the node of a state first asked for afterwards.
    EXPECT_EQ(unscaled->stateNode(ControlState::disabled)->width(), 30);
}

TEST_F(SkinsTest, fieldsAreLargerThanTheirText)
{
    const auto skin = make<TextInputSkin>();
    skin->setSize(286, 40);
    EXPECT_EQ(skin->width(), 286);
    // The picture is 10 wider than the field, yet the skin goes on reporting the width it was
    // given, so a layout reckons with 286.
    EXPECT_EQ(skin->stateNode(ControlState::up)->width(), 296);
    EXPECT_EQ(skin->layoutRect(), QRectF(2, 2, 286, 40));
}

/// The middle of what a column of the picture shows.
double middleOfColumn(const QImage& picture, int x)
{
    int top = 0;
    int bottom = picture.height() - 1;
    // Narrows from both ends to the first pixels that show. If rows 10 to 19 do, the result is (10
    // + 19 + 1) / 2 = 15, the 1 being there because the last row has a height too. In an empty
    // column both ends meet at the last row, so a height of 20 gives 19.5.
    while (top < bottom && qAlpha(picture.pixel(x, top)) == 0)
        ++top;
    while (bottom > top && qAlpha(picture.pixel(x, bottom)) == 0)
        --bottom;
    return (top + bottom + 1) / 2.0;
}

TEST_F(SkinsTest, theKnobOfTheSeekBarSitsOnItsTrack)
{
    for (const double scale : {QZMobileUtil::SCALE_100, QZMobileUtil::SCALE_175, QZMobileUtil::SCALE_262}) {
        QZMobileUtil::setOptimizeScale(scale);
        const int height = static_cast<int>(QZMobileUtil::optimizeSize(28.3));
        const auto bar = make<Seekbar>(278.0 / 567);
        bar->setTrackSkin(make<SeekBarTrackSkin>());
        bar->setFillSkin(make<SeekBarFillSkin>());
        bar->setThumbSkin(make<SeekBarThumbSkin>());
        bar->setSize(400, height);
        // Twice the bar's height, so that a knob reaching below the bar is not cut off, which
        // would shift its middle.
        const QImage picture = drawToPicture(*bar, {400, 2 * height});
        // The first column lies near the left end, where the knob of an unmoved bar is, the other
        // far from it on the track. One pixel of difference is left for rounding.
        EXPECT_NEAR(middleOfColumn(picture, height / 2), middleOfColumn(picture, 300), 1) << scale;
    }
}

TEST_F(SkinsTest, popoversHaveAFrame)
{
    const auto panel = make<PopoverPanelSkin>();
    const auto view = make<QZContainer>();
    view->setSize(300, 200);
    panel->setContent(view);
    // The frame adds 12 on each side: 300 + 24 = 324 and 200 + 24 = 224.
    EXPECT_EQ(panel->bounds(), QRectF(-12, -12, 324, 224));
    const auto other = make<QZContainer>();
    panel->setContent(other);
    // New content takes the place of the old instead of joining it, and null leaves no child at
    // all.
    EXPECT_EQ(panel->childCount(), 1);
    panel->setContent(nullptr);
    EXPECT_EQ(panel->childCount(), 0);
}

TEST_F(SkinsTest, roomsHaveAGroundFromTheStart)
{
    SkinConst::create("en_US");
    const auto before = SkinConst::defaultBackgroundSkin();
    EXPECT_GT(before->width(), 0);
    // The first ground is there at once and has a size, but its pixels are replaced some time
    // after create(), hence the wait.
    EXPECT_TRUE(testing::waitFor([&] { return SkinConst::defaultBackgroundSkin()->pixels() != before->pixels(); }));
    const auto one = SkinConst::defaultBackgroundSkin();
    QImage changed = one->pixels();
    changed.fill(Qt::red);
    one->setPixels(changed);
    // Each call must give a picture of its own: painting one red may not show in the next.
    EXPECT_NE(SkinConst::defaultBackgroundSkin()->pixels(), one->pixels());
}

}  // namespace
}  // namespace aulivo
