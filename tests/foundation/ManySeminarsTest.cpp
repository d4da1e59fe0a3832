/*
 * Joins and leaves 200 seminars in one process, nine in ten of them with a fault at some server,
 * and then checks that timers, open files and heap have not grown. Each round picks a fault, logs
 * in, joins, waits for an end of some kind, leaves, and only then lifts the fault. Measurements
 * are taken after a warm-up and at the end, in the same quiet state, so that what is set up once
 * does not count as a leak.
 */
#include <malloc.h>

#include <QDir>
#include <random>

#include "PlayedSeminarTest.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/UserList.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

using testing::Member;
using testing::waitFor;

class ManySeminarsTest : public testing::PlayedSeminarTest {
protected:
    // The initializers do the measuring, so creating a Usage takes a snapshot.
    struct Usage {
        std::size_t plannedCalls = Schedule::instance().plannedCalls();
        // Sockets and pipes appear here as links without a target, which QDir lists only with
        // System. The descriptor for reading the directory itself is counted in both snapshots and
        // cancels out.
        qsizetype openFiles = QDir(u"/proc/self/fd"_qs).entryList(QDir::AllEntries | QDir::System).size();
        std::size_t heapBytes = mallinfo2().uordblks;  // 0 with sanitizers, which look for leaks themselves
    };

    template <class T>
    const T& oneOf(const std::vector<T>& all)
    {
        return all[random() % all.size()];
    }

    /// Something happens to a server when a client sends it a certain command.
    QString prepareFault()
    {
        using Fault = std::function<void(service::RtmpPeer&)>;
        // Server and the command at which the fault strikes, so that joins break off at different
        // stages.
        static const std::vector<std::pair<const char*, const char*>> steps = {
            {"p_Check", "connect"},
            {"center", "connect"},
            {"center", "createStream"},
            {"center", "play"},
            {"whiteboard", "connect"},
            {"whiteboard", "createStream"},
            {"relay", "connect"},
            {"center", "getProhibitChatList"},
            {"center", "getOpinionaireStatus"},
            {"center", "getRoomStatus"},
            {"center", "getSpeaker"},
            {"center", "getPresentationChairman"},
        };
        static const std::vector<std::pair<const char*, Fault>> faults = {
            {"silent", [](service::RtmpPeer& client) { client.link().fallSilent(); }},
            {"slow", [](service::RtmpPeer& client) { client.link().setBytesPerSecond(1000); }},
            {"cut off", [](service::RtmpPeer& client) { client.link().cutAfter(0); }},
            {"cut off in a message", [](service::RtmpPeer& client) { client.link().cutAfter(50); }},
            {"refusing", [](service::RtmpPeer&) { throw service::Refusal{Value::record()}; }},
        };
        const auto& [name, command] = oneOf(steps);
        const auto& [kind, fault] = oneOf(faults);
        // The handler outlives this call, so it holds copies of command and fault. It stays in
        // place until endFaults().
        server(name).onCommand = [this, command = QString(command), fault = fault](service::RtmpPeer& client,
                                                                                   const QString& given) {
            if (given != command)
                return;
            // Comes before the fault, because "refusing" throws and nothing after it would run.
            failedClients.push_back(share(&client));
            fault(client);
        };
        return u"%1 %2 at %3"_qs.arg(name, kind, command);
    }

    void endFaults()
    {
        // The handlers go first, so that a client whose link works again cannot run into the fault
        // once more.
        for (const char* name : {"p_Check", "center", "whiteboard", "relay"})
            server(name).onCommand = {};
        for (const auto& client : std::exchange(failedClients, {})) {  // so that the servers notice that it has gone
            client->link().speakAgain();
            client->link().setBytesPerSecond(0);
        }
    }

    /// Lets time go on until the join has ended in some way or the user has enough, mostly because of the fault.
    void waitWithLittlePatience()
    {
        const bool leavesEarly = random() % 5 == 0;
        // Gives 0 to 19 further polls of 100 ms each, so the user leaves after 100 to 2000 ms of
        // the test's time.
        auto patience = random() % 20;
        const auto isOver = [&] {
            time.advance(100);
            // Patience runs from the start if the user leaves early, otherwise from the moment the
            // fault strikes. Until then, reaching the room ends the wait, as the fault's command
            // may not come at all. News of an error ends it in any case.
            return (leavesEarly || !failedClients.empty() ? patience-- == 0 : member.isInRoom()) ||
                   std::ranges::any_of(member.news(), [](const QString& told) { return told.contains(u"Error"); });
        };
        EXPECT_TRUE(waitFor(isOver));
    }

    std::vector<std::shared_ptr<service::RtmpPeer>> failedClients;
    std::mt19937 random{2027};  // the same faults each time
};

TEST_F(ManySeminarsTest, leaveNothingBehind)
{
    // Server and client share this process, so a history kept by the server would look like a
    // leak.
    seminar.server().setKeepsHistory(false);
    constexpr int seminars = 200;
    constexpr int warmUp = 100;
    Usage before;
    for (int i = 1; i <= seminars; ++i) {
        // Every tenth seminar runs without a fault, to show that the client still works after the
        // broken ones.
        const bool isSmooth = i % 10 == 0;
        const QString fault = isSmooth ? u"no fault"_qs : prepareFault();
        SCOPED_TRACE(::testing::Message() << "seminar " << i << ": " << fault.toStdString());
        seminar.settings().set("protocolList",
                               Value::list({Value::record({{"protocol", random() % 4 == 0 ? "rtmpt" : "rtmp"},
                                                           {"port", seminar.server().port()}})}));
        member.login();
        // The last seminar's presenter must be gone before the new join starts.
        EXPECT_FALSE(UserList::getInstance()->isPresentPresenter());
        member.join(u"Member %1"_qs.arg(i));
        if (isSmooth) {
            ASSERT_TRUE(waitFor([this] {
                time.advance(20);
                return member.isInRoom();
            }));
            EXPECT_EQ(member.news().size(), 9) << member.news().join(u' ').toStdString();
            EXPECT_EQ(UserList::getInstance()->presenter()->uid, u"Anna"_qs);
        } else {
            waitWithLittlePatience();
        }
        // Leaves while the fault still lasts, since leaving must not depend on a server that
        // answers.
        ASSERT_TRUE(Member::leave());
        EXPECT_FALSE(LiveRoomDataManager::getInstance()->logined());
        endFaults();

        if (i == warmUp || i == seminars) {
            // Lets timers run out and closed connections go before measuring; without it,
            // leftovers of the last round would count.
            time.advance(60'000);
            testing::letPass(100);
        }
        if (i == warmUp)
            before = Usage();
    }
    const Usage after;
    EXPECT_LE(after.plannedCalls, before.plannedCalls);
    EXPECT_LE(after.openFiles, before.openFiles);
    // Spread over the 100 seminars between the snapshots, this allows 1000 bytes for each.
    constexpr std::size_t tolerance = 100'000;
    EXPECT_LE(after.heapBytes, before.heapBytes + tolerance);
}

}  // namespace
}  // namespace aulivo
