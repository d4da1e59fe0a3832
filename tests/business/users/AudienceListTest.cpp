/*
 * Checks how the list of the audience is put together from three sources: search results, the
 * queue of those who asked to speak, and the current speaker. The helpers turn names into the
 * server's messages and send them through the dispatcher, and list() writes the outcome as names
 * again. The speaker comes first, then the queue with the latest request in front, then the others
 * in the order found; nobody appears twice.
 */
#include <gtest/gtest.h>

#include "business/speaking/LiveAudienceRemarkRequestListModel.h"
#include "business/users/LiveAudienceControlModel.h"
#include "business/users/LiveAudienceListDataManager.h"
#include "data/users/LiveAudienceSearchResultData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/UserList.h"

namespace aulivo {
namespace {

/// Members are written as their names; a member's pid and sid are its name, too.
class AudienceListTest : public ::testing::Test {
protected:
    // Has to come before the first message, as the manager would miss what is sent earlier.
    AudienceListTest() { audience->setEventListeners(); }

    static void tell(const QString& type, const Value& value)
    {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, value));
    }
    // A row holds three fields, which are the same name here. An empty string gives no rows, which
    // change("") relies on.
    static Value rows(const QString& names)
    {
        auto rows = Value::list();
        for (const QString& name : names.split(' ', Qt::SkipEmptyParts))
            rows.append(Value::list({name, name, name}));
        return rows;
    }
    // Without a word the result stands for everybody and replaces the list. With a word it is the
    // answer to a search by name and leaves the list alone.
    static void find(const QString& names, const Value& word = nullptr)
    {
        tell(RemoteEvent::ACCEPT_SEARCH_AUDIENCE_RESULT,
             LiveAudienceSearchResultData::create(Value::list({word, rows(names)})));
    }
    // The message is a pair: rows of those who came, then the sids of those who left.
    static void change(const QString& added, const QStringList& removed = {})
    {
        auto sids = Value::list();
        for (const QString& sid : removed)
            sids.append(sid);
        tell(RemoteEvent::UPDATE_AUDIENCES, Value::list({rows(added), sids}));
    }
    static void speak(const QString& name)
    {
        const auto status = make<RemoteUserStatusData>();
        status->uid = status->pid = status->sid = name;
        status->isAudience = true;
        UserList::getInstance()->setSpeaker(status);
    }
    // Replaces the whole queue. The names must not be empty, as the split keeps empty parts and
    // would make a user without a name.
    static void wait(const QString& names)
    {
        auto users = Value::list();
        for (const QString& name : names.split(' '))
            users.append(Value::record({{"uid", name}, {"pid", name}, {"sid", name}}));
        tell(RemoteEvent::ACCEPT_WAITING_USERS_RESULT, LiveAudienceRemarkRequestListData::create(users));
    }
    [[nodiscard]] QString list() const
    {
        QStringList names;
        // A question mark shows that the sid is null.
        for (const auto& member : audience->list().value())
            names.append(member.sid.isNull() ? member.uid + u'?' : member.uid);
        return names.join(' ');
    }

    std::shared_ptr<LiveAudienceRemarkRequestListModel> queue = LiveAudienceRemarkRequestListModel::getInstance();
    std::shared_ptr<LiveAudienceListDataManager> audience = LiveAudienceListDataManager::getInstance();
};

TEST_F(AudienceListTest, hasTheSpeakerFirstAndThenWhoWaits)
{
    find("A S Q1 B");
    EXPECT_EQ(list(), "A S Q1 B");
    wait("Q1 Q2");
    find("A S Q1 B");
    // Q1 asked before Q2 and so stands behind it. Q1 was also found in the audience but is listed
    // once.
    EXPECT_EQ(list(), "Q2 Q1 A S B");
    speak("S");
    find("A S Q1 B");
    EXPECT_EQ(list(), "S Q2 Q1 A B");
    find("A");
    // S is not in this result but stays on top as the speaker, with what is known from elsewhere.
    EXPECT_EQ(list(), "S? Q2 Q1 A") << "nobody has told the speaker's seminar id";
    find("C", "C");
    EXPECT_EQ(list(), "S? Q2 Q1 A") << "who was searched for by name is not everybody";
}

TEST_F(AudienceListTest, followsThoseWhoComeAndGo)
{
    speak("S");
    find("S A B C");
    wait("Q");
    change("Q S A D", {"B"});
    // Q and S keep their places though they are announced again. B goes, and A is moved behind C,
    // which turns "S Q A B C" into "S Q C A D".
    EXPECT_EQ(list(), "S Q C A D") << "who comes again is at the end";
    change("", {"A", "nobody"});
    EXPECT_EQ(list(), "S Q C D");
    LiveAudienceControlModel::getInstance()->requestSearchAudienceByScreenName();
    // Asking for a new search empties the list at once, speaker and queue included, until the
    // answer comes.
    EXPECT_EQ(list(), "");
}

TEST_F(AudienceListTest, keepsTheQueueInTheOrderOfTheRequests)
{
    const auto requests = [](const char* pid) {
        tell(RemoteEvent::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER, Value::record({{"pid", pid}}));
    };
    const auto waiting = [this] {
        QStringList pids;
        for (const Value& user : queue->list()->data)
            pids.append(user["pid"].toText());
        return pids.join(' ');
    };
    EXPECT_FALSE(queue->isAudienceRemarkWaiting("A"));
    requests("A");
    EXPECT_EQ(waiting(), "A") << "also ahead of the first answer";
    wait("A B C");
    requests("B");
    requests("D");
    // B waits already and keeps its place, while D joins at the end.
    EXPECT_EQ(waiting(), "A B C D");
    tell(RemoteEvent::REMOVE_REQUESTING_REMARK, "B");
    // Removing somebody who is gone already must do no harm.
    tell(RemoteEvent::REMOVE_REQUESTING_REMARK, "B");
    EXPECT_EQ(waiting(), "A C D");
    tell(RemoteEvent::CLEAR_REQUEST_TO_BE_SPEAKER_LIST, {});
    EXPECT_EQ(waiting(), "");
}

}  // namespace
}  // namespace aulivo
