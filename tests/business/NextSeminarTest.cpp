/*
 * Checks that a second seminar starts without any state from the first, though the models are
 * reached through process-wide getInstance() calls. The test joins, fills eight kinds of state
 * through a request of its own and a server script, and leaves. It then joins another seminar on a
 * server of its own and expects memories() to find nothing.
 */
#include "business/chat/LiveTextChatStatusManager.h"
#include "business/files/LiveFileCabinetModel.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/questionnaires/LiveOnAirFormEnqueteModel.h"
#include "business/room/LiveElapsedTimeManager.h"
#include "business/speaking/LiveAudienceRemarkRequestListModel.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/users/AudienceRandomComponentModel.h"
#include "foundation/PlayedSeminarTest.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class NextSeminarTest : public testing::PlayedSeminarTest {
protected:
    // Names each kind of state that is present, in a fixed order, so that a failed comparison
    // tells which model forgot to reset.
    static QStringList memories()
    {
        QStringList memories;
        const auto remember = [&](bool isThere, const char* what) {
            if (isThere)
                memories.append(what);
        };
        remember(LiveTextChatStatusManager::getInstance()->prohibited(), "ban");
        remember(LiveQuickEnqueteDataManager::getInstance()->isReceiving(), "poll");
        remember(LiveOnAirFormEnqueteModel::isReceiving(), "questionnaire");
        remember(LiveAudienceRemarkRequestModel::getInstance()->requesting(), "request");
        const auto queue = LiveAudienceRemarkRequestListModel::getInstance()->list();
        // The list may be null as well as empty; both mean that nobody is queuing.
        remember(queue && !queue->data.empty(), "queue");
        remember(!LiveFileCabinetModel::getInstance()->files().empty(), "file");
        remember(AudienceRandomComponentModel::getInstance()->playList()[0] != nullptr, "slot");
        // The script sets 3,600,000 ms, which is above this bound, while a seminar just begun is
        // far below it. An exact comparison would fail because the time runs on.
        remember(LiveElapsedTimeManager::getInstance()->timeMiliseconds > 3'000'000, "time");
        return memories;
    }
};

TEST_F(NextSeminarTest, beginsWithoutWhatTheLastOneLeft)
{
    const QStringList everything = {"ban", "poll", "questionnaire", "request", "queue", "file", "slot", "time"};
    ASSERT_TRUE(joins());
    (void)memories();  // from now on all models listen
    // The member's own request; the other seven states come from the script below.
    LiveAudienceRemarkRequestModel::getInstance()->requestRemarkAsSpeaker();
    seminar.play(R"(Me is banned from the chat
                    the poll asks "Ready?"
                    the questionnaire starts
                    the center broadcasts {"method": "onUpFile", "result": {"name": "a", "key": "a"}, "to": "0"}
                    the center calls addRandomPlay with [{"uid": "Ben", "pid": "ben"}]
                    the center calls setMeetingTime with 3600000)");
    // The script's effects arrive one by one, so the whole list is awaited. Leaving earlier would
    // make the later check meaningless for whatever had not yet arrived.
    EXPECT_TRUE(waitFor([&] { return memories() == everything; })) << memories().join(' ').toStdString();
    ASSERT_TRUE(testing::Member::leave());

    service::Seminar next;
    next.play("Anna presents");
    testing::Member memberOfNext(next);
    memberOfNext.login();
    memberOfNext.join();
    ASSERT_TRUE(waitFor([&] { return memberOfNext.isInRoom(); }));
    letPass(0);
    EXPECT_EQ(memories(), QStringList());
    EXPECT_TRUE(testing::Member::leave());
}

}  // namespace
}  // namespace aulivo
