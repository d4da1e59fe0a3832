/*
 * Follows a member of the audience from asking for the floor to speaking and back. The fixture's
 * tests play the server's side as scenes, give the member's answers through the model and compare
 * the events that heard has collected since the last look. The final test leaves the server out:
 * it dispatches remote events and changes the user's role directly to check the process manager's
 * transitions. Both the order of the events and the absence of others count, as whole lists are
 * compared.
 */
#include "business/speaking/LiveAudienceInvalidUserStatusEvent.h"
#include "business/speaking/LiveAudienceRemarkProcessManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/speaking/LiveAudienceRemarkRequestModelErrorEvent.h"
#include "business/speaking/LiveAudienceRemarkRequestModelEvent.h"
#include "business/speaking/LiveRequestAudienceRemarkErrorEvent.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::letPass;
using testing::waitFor;
using Told = LiveAudienceRemarkRequestModelEvent;
using Process = LiveAudienceRemarkProcessManager;

class SpeakingTest : public testing::PlayedSeminarTest {
protected:
    // Tests that need special settings or a different server make them known before this call or
    // right after it, ahead of the first scene. model is null until then.
    void enter()
    {
        ASSERT_TRUE(joins());
        model = LiveAudienceRemarkRequestModel::getInstance();
        heard.listenTo<Told>(
            *model,
            {Told::DID_ASSIGN_TO_BE_SPEAKER, Told::DID_UNASSIGN_TO_BE_SPEAKER, Told::DID_REQUEST_TO_BE_SPEAKER,
             Told::DID_UNREQUEST_TO_BE_SPEAKER, Told::DID_CANCELED_TO_BE_SPEAKER},
            [](const Told& event) {
                // A boolean value is appended to the type, so an offer reads "... false" and a
                // call to the floor "... true". Events with other values are noted by type alone.
                return event.value().isBoolean() ? event.type() + u' ' + event.value().toText() : event.type();
            });
    }
    // Lets pending work run, then compares everything heard since the last take(), order included.
    // The list is emptied even when the comparison fails, so a repeated call would look at later
    // events.
    bool hears(const QStringList& news)
    {
        letPass(0);
        return heard.take() == news;
    }

    std::shared_ptr<LiveAudienceRemarkRequestModel> model;
    Heard heard;
};

TEST_F(SpeakingTest, leadsFromTheRequestToTheFloorAndBack)
{
    enter();
    model->requestRemarkAsSpeaker();
    EXPECT_TRUE(hears({Told::DID_REQUEST_TO_BE_SPEAKER}));
    EXPECT_TRUE(model->requesting());

    seminar.play("Me is offered the floor");
    EXPECT_TRUE(hears({Told::DID_ASSIGN_TO_BE_SPEAKER + u" false"_s}));
    // Accepting an offer ends the request too, hence the unrequest event once the member speaks.
    // Getting the floor brings no event of its own.
    model->startRemarkAsSpeaker();
    EXPECT_TRUE(waitFor([&] { return model->isSpeaking(); }));
    EXPECT_TRUE(hears({Told::DID_UNREQUEST_TO_BE_SPEAKER}));

    // The member gives the floor back; the model has to return to the neutral state it started
    // from, with a single event.
    model->orderEndAudienceRemark();
    EXPECT_TRUE(hears({Told::DID_UNASSIGN_TO_BE_SPEAKER}));
    EXPECT_TRUE(model->isNutral());
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(SpeakingTest, endsWhenEitherSideThinksBetterOfIt)
{
    enter();
    seminar.play("Me is called to the floor");
    EXPECT_TRUE(hears({Told::DID_ASSIGN_TO_BE_SPEAKER + u" true"_s}));
    model->disagreeRemarkAsSpeaker();
    // Read without letPass(), unlike in hears(): the event must have been dispatched by the time
    // disagreeRemarkAsSpeaker() returns. The call to the server is looked for afterwards.
    EXPECT_EQ(heard.take(), QStringList(Told::DID_UNASSIGN_TO_BE_SPEAKER)) << "without waiting for the server";
    EXPECT_TRUE(waitFor([&] { return server("center").calls("disagreeRemark").size() == 1; }));

    seminar.play("Me is called to the floor");
    EXPECT_TRUE(hears({Told::DID_ASSIGN_TO_BE_SPEAKER + u" true"_s}));
    seminar.play("Me is refused the floor");
    // Here the server changes its mind, which tells more than the member's own refusal: the
    // cancellation comes in addition to the unassignment.
    EXPECT_TRUE(waitFor([&] { return heard.contains(Told::DID_CANCELED_TO_BE_SPEAKER); }));
    EXPECT_TRUE(heard.contains(Told::DID_UNASSIGN_TO_BE_SPEAKER));
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(SpeakingTest, takesTheOfferBackWhenTheServerDoesNotLetTheUserStart)
{
    enter();
    const Heard alerts(*model, {LiveAudienceInvalidUserStatusEvent::DID_INVALID_USER_STATUS_TO_BE_SPEAKER});
    seminar.play("Me mutes");
    // The second round shows that a failed start leaves nothing behind that would silence the next
    // offer.
    for (const int round : {1, 2}) {
        seminar.play("Me is offered the floor");
        EXPECT_TRUE(hears({Told::DID_ASSIGN_TO_BE_SPEAKER + u" false"_s})) << "each time";
        seminar.play("the center calls alertInvalidUserStatusForRemark with [true, false]");
        // A round adds two alerts, the one played above and another before the next check. So 2 *
        // 1 - 1 = 1 is expected in the first round and 2 * 2 - 1 = 3 in the second.
        EXPECT_TRUE(waitFor([&] { return alerts.size() == 2 * round - 1; }));
        EXPECT_TRUE(model->isAssigned()) << "the user has not answered yet";
        model->startRemarkAsSpeaker();
        // The refused start takes the offer back as if the server had cancelled it: first the
        // unassignment, then the cancellation.
        EXPECT_TRUE(hears({Told::DID_UNASSIGN_TO_BE_SPEAKER, Told::DID_CANCELED_TO_BE_SPEAKER}));
        EXPECT_TRUE(model->isNutral());
    }
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(SpeakingTest, waitsForTheServerAsLongAsItTakes)
{
    enter();
    // The call is taken but the member is not given the floor, so the model is left waiting after
    // startRemarkAsSpeaker().
    seminar.center().setAnswer("startRemark", [](const auto&, const auto&) { return nullptr; });
    for (const int round : {1, 2}) {
        seminar.play("Me is offered the floor");
        // In the second round the model is still assigned from the first, yet the new offer has to
        // be told again. The exact list also proves that the 15 seconds before it brought no
        // event.
        EXPECT_TRUE(hears({Told::DID_ASSIGN_TO_BE_SPEAKER + u" false"_s})) << "a new question " << round;
        model->startRemarkAsSpeaker();
        letPass(15'000);
        EXPECT_TRUE(model->isAssigned());
    }
    EXPECT_EQ(heard.take(), QStringList());
    // The floor arrives long after the request to start and is accepted all the same. The check
    // two steps on expects the unassignment alone, so this change to speaking is silent.
    seminar.play("Me speaks");
    EXPECT_TRUE(waitFor([&] { return model->isSpeaking(); }));
    seminar.play("the speaker stops");
    EXPECT_TRUE(hears({Told::DID_UNASSIGN_TO_BE_SPEAKER}));
    seminar.play("Me is refused the floor");
    letPass(0);
    EXPECT_EQ(heard.take(), QStringList()) << "there was nothing to take back";
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(SpeakingTest, goesOnWhenWhoSpeaksIsOfferedTheFloor)
{
    enter();
    seminar.play("Me speaks");
    ASSERT_TRUE(waitFor([this] { return model->isSpeaking(); }));
    seminar.play("Me is offered the floor");
    EXPECT_TRUE(hears({Told::DID_ASSIGN_TO_BE_SPEAKER + u" false"_s}));
    // The member is speaking already, so isSpeaking() has to hold at once, without a wait. The
    // server is told nevertheless, and exactly once.
    model->startRemarkAsSpeaker();
    EXPECT_TRUE(model->isSpeaking());
    ASSERT_TRUE(waitFor([&] { return server("center").calls("startRemark").size() == 1; }));
    seminar.play("the speaker stops");
    EXPECT_TRUE(hears({Told::DID_UNASSIGN_TO_BE_SPEAKER}));
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(SpeakingTest, refusesWhatTheRoleForbids)
{
    // Has to be set before enter(), since the role is settled on joining.
    seminar.settings().set("isObserver", "1");
    enter();
    const Heard refused(*model, {LiveRequestAudienceRemarkErrorEvent::IS_OBSERVER,
                                 LiveAudienceRemarkRequestModelErrorEvent::DID_ERROR_INVALID_END_AUDIENCE_REMARK});
    // Both orders are turned down within the model, each with its own event and in the order
    // given.
    model->requestRemarkAsSpeaker();
    model->orderEndAudienceRemark();
    EXPECT_EQ(refused, (QStringList{LiveRequestAudienceRemarkErrorEvent::IS_OBSERVER,
                                    LiveAudienceRemarkRequestModelErrorEvent::DID_ERROR_INVALID_END_AUDIENCE_REMARK}));
    EXPECT_TRUE(testing::Member::leave());
    // Counted after leaving, so the empty lists cover the whole visit.
    EXPECT_TRUE(server("center").calls("requestRemark").empty());
    EXPECT_TRUE(server("center").calls("endRemark").empty());
}

TEST(LiveAudienceRemarkProcessManager, followsTheServerWhateverItsState)
{
    const auto me = MyUserData::getInstance();
    // A request accepted by the server is matched against this pid; the rows below with "other" or
    // no pid at all must change nothing.
    me->pid = "me";
    const auto process = Process::getInstance();
    Heard heard;
    heard.listenTo<PropertyChangeEvent>(*process, {PropertyChangeEvent::PROPERTY_CHANGE}, Heard::change);
    const auto tell = [](const QString& type, const Value& value = {}) {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, value));
    };
    tell(RemoteEvent::ASSIGN_TO_BE_SPEAKER, true);
    EXPECT_EQ(heard.take(), QStringList()) << "nobody has asked it to listen";

    // Called twice on purpose: were the listeners added twice, changes could show up double in the
    // lists below.
    process->setEventListeners();
    process->setEventListeners();
    // The rows build on one another. Status 0 is the neutral state, 1 follows an offer, 2 an offer
    // with true, 3 the role of speaker. Cancelling an offer falls back on the present role: from 1
    // to 3 while the user is a speaker, from 1 to 0 after the role went back to audience. After
    // reset() a change of role goes unnoticed until setEventListeners() reads it, hence 0>3.
    const struct {
        std::function<void()> happening;
        QStringList changes;
    } cases[] = {
        {[&] { tell(RemoteEvent::ASSIGN_TO_BE_SPEAKER); }, {"status=0>1"}},
        {[&] { tell(RemoteEvent::ASSIGN_TO_BE_SPEAKER, true); }, {"status=1>2"}},
        {[&] { tell(RemoteEvent::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER, Value::record({{"pid", "other"}})); }, {}},
        {[&] { tell(RemoteEvent::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER); }, {}},
        {[&] { tell(RemoteEvent::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER, Value::record({{"pid", "me"}})); },
         {"requesting=false>true"}},
        {[&] { me->role.set(UserData::ROLE_SPEAKER); }, {"status=2>3", "requesting=true>false"}},
        {[&] { tell(RemoteEvent::CANCEL_ASSIGNING_TO_SPEAKER); }, {}},  // who speaks goes on
        {[&] { tell(RemoteEvent::ASSIGN_TO_BE_SPEAKER); }, {"status=3>1"}},
        {[&] { tell(RemoteEvent::CANCEL_ASSIGNING_TO_SPEAKER); }, {"status=1>3"}},
        {[&] { tell(RemoteEvent::ASSIGN_TO_BE_SPEAKER); }, {"status=3>1"}},
        {[&] { me->role.set(UserData::ROLE_AUDIENCE); }, {}},  // the offer outlives the turn
        {[&] { tell(RemoteEvent::CANCEL_ASSIGNING_TO_SPEAKER); }, {"status=1>0"}},
        {[&] { me->role.set(UserData::ROLE_OBSERVER); }, {}},
        {[&] { tell(RemoteEvent::ASSIGN_TO_BE_SPEAKER, true); }, {"status=0>2"}},
        {[&] { process->reset(); }, {"status=2>0"}},
        {[&] { me->role.set(UserData::ROLE_SPEAKER); }, {}},  // elsewhere the audience may never speak
        {[&] { process->setEventListeners(); }, {"status=0>3"}},
        {[&] { process->destroy(); }, {"status=3>0"}},
        {[&] { tell(RemoteEvent::ASSIGN_TO_BE_SPEAKER, true); }, {}},
    };
    for (const auto& [happening, changes] : cases) {
        happening();
        EXPECT_EQ(heard.take(), changes);
    }
    // destroy() gives up the shared instance, so the next getInstance() makes another. Holding
    // process keeps the old one alive, which rules out that both have the same address.
    EXPECT_NE(Process::getInstance(), process);
}

}  // namespace
}  // namespace aulivo
