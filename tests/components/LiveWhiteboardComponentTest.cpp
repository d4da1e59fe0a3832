/*
 * Checks the whiteboard by the colours of its picture: which page is on view, where it lies, and
 * whether the speaker's buttons are there. The seminar gets its presenter before the member joins,
 * and the view is created once the member is in the room. Tests of the speaker press fixed places
 * on the stage and compare the page with the number of turns sent to the whiteboard's service.
 * Each look at the picture lets one frame pass first.
 */
#include "components/whiteboard/LiveWhiteboardComponent.h"

#include <gtest/gtest.h>

#include "foundation/users/UserList.h"
#include "member/Member.h"
#include "mobile/MobileStage.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// The view of the board, twice as wide as it needs to be, in a seminar that Anna presents.
class LiveWhiteboardComponentTest : public ::testing::Test {
protected:
    ~LiveWhiteboardComponentTest() override
    {
        if (!view)
            return;
        mobile.stage->removeChild(view.get());
        view->destroy();
    }

    void enter()
    {
        seminar.play("Anna presents");
        member.login();
        member.join();
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
        view = make<LiveWhiteboardComponent>();
        mobile.stage->addChild(view);
        view->setSize(1048, 393);
    }
    [[nodiscard]] QColor at(QPoint place)
    {
        letPass(Schedule::frameMs);
        return mobile.stage->picture().pixelColor(place);
    }
    /// By the colour at the top of its picture.
    bool shows(int page)
    {
        // Each page has its own hue, 70 degrees from the next: 70 for page 1, 140 for page 2, 210
        // for page 3. The point lies just inside the left edge of the page, which begins at 262.
        return waitFor([&] { return at({270, 5}).rgb() == QColor::fromHsv(page * 70, 160, 200).rgb(); });
    }
    void press(QPoint button, double afterMs = 500)  // nobody is quicker on another button
    {
        letPass(afterMs);
        mobile.stage->pointerPressed(button);
        mobile.stage->pointerReleased(button);
    }

    testing::MobileStage mobile{1048, 393};
    service::Seminar seminar;
    testing::Member member{seminar};
    std::shared_ptr<LiveWhiteboardComponent> view;

    // The speaker's buttons, beside their signs
    const QPoint sync{37, 351};
    const QPoint previous{920, 351};
    const QPoint next{975, 351};
};

TEST_F(LiveWhiteboardComponentTest, showsTheBoardInTheMiddle)
{
    enter();
    ASSERT_TRUE(shows(1));
    // The page is 524 wide on a stage of 1048, which leaves 262 on either side. Its first column
    // is therefore 262 and its last 785, and one pixel further out the colour has to differ.
    const QColor page = at({262, 5});
    EXPECT_EQ(page, at({785, 5}));
    EXPECT_NE(page, at({261, 5}));
    EXPECT_NE(page, at({786, 5}));

    seminar.play("Anna stops presenting");
    EXPECT_TRUE(waitFor([&] { return at({270, 5}).value() < page.value(); })) << "the notice darkens the board";
    seminar.play("Anna presents");
    EXPECT_TRUE(shows(1));
}

TEST_F(LiveWhiteboardComponentTest, letsTheSpeakerTurnThePages)
{
    enter();
    ASSERT_TRUE(shows(1));
    // The colour without a button; any other colour at this place later means that the button has
    // appeared.
    const QColor nothing = at(next);
    seminar.play(R"(the center broadcasts {"method": "addUser", "result": {"uid": "Me", "pid": "namesake"}})");
    ASSERT_TRUE(waitFor([] { return UserList::getInstance()->isPresentSpeaker(); }));
    EXPECT_EQ(at(next), nothing) << "another of the same name speaks";
    seminar.play("Me speaks");
    ASSERT_TRUE(waitFor([&] { return at(next) != nothing; }));
    // Counts the page turns sent to everybody, as opposed to those made on this device alone.
    const auto turns = [this] { return seminar.server().application("whiteboard").calls("multicast").size(); };

    // On page 1 this press does nothing, so the next one leads to page 2 and is the one turn that
    // the others get.
    press(previous);
    press(next);
    ASSERT_TRUE(shows(2)) << "the first page has none before it";
    press(sync);
    press(sync, 300);  // takes that back
    // The third press in a row leaves the sync off, so the turn to page 3 stays on this device and
    // the next sync leads back to page 2.
    press(sync);
    press(next);
    ASSERT_TRUE(shows(3));
    press(sync);
    ASSERT_TRUE(shows(2)) << "everybody else is still there";
    EXPECT_EQ(turns(), 1);

    // Leaves the others once more, so that losing the right to speak has something to undo.
    press(sync);
    press(next);
    ASSERT_TRUE(shows(3));
    seminar.play("the speaker stops");
    ASSERT_TRUE(shows(2)) << "who no longer speaks follows the presenter";
    EXPECT_EQ(at(next), nothing);
}

TEST_F(LiveWhiteboardComponentTest, hasNoButtonsWhereTheAudienceNeverSpeaks)
{
    // Set before entering, since the room takes its settings along when it is joined.
    seminar.play("the setting audienceRemarksOption is \"0\"");
    enter();
    ASSERT_TRUE(shows(1));
    // The pages are fetched in full only for the buttons, so without buttons there is no such
    // call.
    EXPECT_TRUE(seminar.server().application("whiteboard").calls("getAllPageData").empty());
}

}  // namespace
}  // namespace aulivo
