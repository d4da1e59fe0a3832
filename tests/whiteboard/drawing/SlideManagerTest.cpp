/*
 * Checks how the slide manager hands its play state to whichever slide it is given, and what it
 * tells its listeners meanwhile. Scripted slides write down the commands they get, and `heard`
 * collects the manager's events. The manager remembers the animation status even while it has no
 * slide, so the tests set the status first and then the slide, which is brought to that place on
 * arrival.
 */
#include <gtest/gtest.h>

#include "support/Heard.h"
#include "whiteboard/ScriptedSlide.h"
#include "whiteboard/drawing/PresentationControllerCreateEvent.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/WhiteboardPresentationSlideChangeEvent.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::ScriptedSlide;

const QString created = PresentationControllerCreateEvent::DID_CREATE;
const QString changed = WhiteboardPresentationSlideChangeEvent::DID_CHANGE_PRESENTATION_SLIDE;

class SlideManagerTest : public ::testing::Test {
protected:
    // Empties the slide's record while reading it, so each check sees just the commands given
    // since the last one.
    static QString toldTo(ScriptedSlide& slide) { return std::exchange(slide.told, {}).trimmed(); }

    std::shared_ptr<PresentationSlideManager> manager = PresentationSlideManager::getInstance();
    std::shared_ptr<ScriptedSlide> container = make<ScriptedSlide>(true);
    std::shared_ptr<ScriptedSlide> distant = make<ScriptedSlide>(false);
    Heard heard{*manager, {created, changed, SlidePlayer::positionChange}};
};

TEST_F(SlideManagerTest, tellsOfEachNewSlide)
{
    manager->changeSlideObject(nullptr);
    EXPECT_EQ(heard.take(), QStringList(created));
    manager->changeSlideObject(container);
    EXPECT_EQ(heard.take(), QStringList({created, changed}));
    manager->changeSlideObject(container);
    EXPECT_EQ(heard.take(), QStringList());
    EXPECT_EQ(toldTo(*container), QString());
    manager->changeSlideObject(distant);
    EXPECT_EQ(heard.take(), QStringList({created, changed}));
    container->moveTo(0.5);
    EXPECT_EQ(heard.take(), QStringList()) << "the old slide is no longer heard";
    manager->changeSlideObject(nullptr);
    EXPECT_EQ(heard.take(), QStringList({created, changed}));
    manager->play();
    manager->pauseAtPosition(0.5);
    EXPECT_EQ(manager->playbackProgress(), 0);
}

TEST_F(SlideManagerTest, bringsASlideToWhereTheAnimationIs)
{
    container->seconds = 1;
    manager->setAnimationStatus(true, 0.01);
    manager->changeSlideObject(container);
    EXPECT_EQ(toldTo(*container), u"pause0"_s) << "so near the start is the start";

    container->seconds = 4;
    container->stepProgress = 0.5;
    // Giving the manager the slide it already has does nothing, so the slide is taken away first.
    // The new status is then stored without a slide and applied when the container comes back.
    manager->changeSlideObject(nullptr);
    manager->setAnimationStatus(true, 0.4);
    manager->changeSlideObject(container);
    EXPECT_EQ(toldTo(*container), u"pause0.4 play0.4"_s);

    manager->changeSlideObject(distant);
    EXPECT_EQ(toldTo(*distant), u"pause0.4"_s);
    // The distant slide got its pause at once but has to report the place 0.4 before play follows.
    // That happens one time: the later move to 0.5 brings no second command.
    distant->moveTo(0.4);
    EXPECT_EQ(toldTo(*distant), u"play0.4"_s) << "once it tells that it is there";
    distant->moveTo(0.5);
    EXPECT_EQ(toldTo(*distant), QString());

    manager->enabledPlaySlide = false;
    manager->changeSlideObject(nullptr);
    manager->setAnimationStatus(true, 0.7);
    manager->changeSlideObject(container);
    EXPECT_EQ(toldTo(*container), u"pause0.7"_s);
}

TEST_F(SlideManagerTest, playsFromWhereItIs)
{
    manager->changeSlideObject(container);
    manager->setAnimationStatus(false, 0.4, 2);
    manager->play();
    manager->setAnimationStatus(false, 0.8, 4);  // the last step
    manager->play();
    // Position 1 is the end, where nothing is left to play, so the slide is just paused there.
    manager->playFromPosition(1);
    EXPECT_EQ(toldTo(*container), u"playStep2 play0.8 pause1"_s);
    // The step the slide reports now replaces the 4 stored by the last status, hence playStep3.
    container->step = 3;
    container->moveTo(0.6);
    manager->play();
    EXPECT_EQ(toldTo(*container), u"playStep3"_s);
}

}  // namespace
}  // namespace aulivo
