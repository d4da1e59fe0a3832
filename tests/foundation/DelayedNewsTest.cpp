/*
 * Plays the same random news of a seminar to two guests, one of whom has a longer buffer and so
 * gets some of the news later, and checks that both end up with the same room. Chance makes the
 * news from a seed, and play sends them through the stream listener, lets time pass between them
 * and writes down the final state as texts. The core and its singletons are taken down after each
 * guest, so the second one starts afresh.
 */
#include <gtest/gtest.h>

#include <random>

#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveModels.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/UserList.h"
#include "runtime/encoding/Json.h"
#include "runtime/object/Singletons.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

struct News {
    QString method;
    Value result;
    double afterMs;
    LiveRemoteEventDispatcher::StreamDelays delays;  ///< of a guest with a longer buffer, at that moment
};

/// Remembers which of layout, movie and desktop came last: it lies in front.
struct Models final : LiveModels {
    void setLayout(std::uint32_t layout) override { front = u"layout %1"_s.arg(layout); }
    void setMovie(const std::shared_ptr<MoviePlayData>& data) override
    {
        const QString text = u"movie %1"_s.arg(data->status);
        // Keeps the new status in either case, but only a changed one comes to the front. After
        // "movie 16" a second 16 leaves a layout that came in between where it is.
        if (std::exchange(movie, text) != text)
            front = text;
    }
    void setDesktopSharing(const std::shared_ptr<DesktopSharingStatusData>& data) override
    {
        front = u"desktop %1"_s.arg(data->activation);
    }

    // Starts at status 0, so a first report of 0 is no change.
    QString movie = u"movie 0"_s;
    QString front;
};

/// What happens in a seminar, by chance.
class Chance {
public:
    explicit Chance(unsigned seed) : _generator(seed) {}

    std::vector<News> happenings()
    {
        std::vector<News> all(20);
        for (News& news : all) {
            std::tie(news.method, news.result) = happening();
            // At most 1499 ms, while a presenter's delay can reach 3000, so several news can be
            // waiting at the same time.
            news.afterMs = below(1500);
            // Half of the delays are the longest possible, the others lie anywhere below. As they
            // differ from one news to the next, a later one could overtake an earlier one if
            // nothing kept them in order.
            news.delays = {.presenter = below(2) ? 3000.0 : below(3000), .speaker = below(2) ? 1000.0 : below(1000)};
        }
        return all;
    }

private:
    // From 0 to limit - 1, as the distribution includes both of its ends.
    int below(int limit) { return std::uniform_int_distribution(0, limit - 1)(_generator); }
    bool flag() { return below(2) == 0; }
    // Only two names, so that news often concern the same person.
    Value name() { return flag() ? "ann" : "bob"; }
    Value user()
    {
        // Drawn once, because uid and pid have to name the same person.
        const Value pid = name();
        return Value::record({{"uid", pid}, {"pid", pid}, {"away", flag()}, {"mute", flag()}, {"publishing", true}});
    }
    Value roomStatus()
    {
        auto places = Value::list();
        // Slots that aren't set below stay null, not false.
        for (int i = 0; i < 20; ++i)
            places.append(Value(nullptr));
        for (const int place : {3, 4, 13, 14, 17, 18})  // flags that others tell alone, too
            places.set(place, flag());
        places.set(8, below(3));
        places.set(12, name());
        places.set(15, Value::list({"movie", flag() ? 16 : 0, 0, false}));
        return places;
    }

    std::pair<QString, Value> happening()
    {
        // Names the presenter announced last, whereas the news made by mode() may name either
        // person.
        const Value modeOfPresenter = Value::list({_presenter["pid"], flag()});
        const Value nextPresenter = user();
        // A function, so that each entry of the table draws a name and a flag of its own.
        const auto mode = [&] { return Value::record({{"pid", name()}, {"mode", flag()}}); };
        // The whole table is made anew for each news, and its entries draw their numbers in the
        // order written. Adding, removing or moving one therefore changes what the seeds after it
        // stand for.
        const std::pair<QString, Value> all[] = {
            {"setPresentationChairman", nextPresenter},
            {"removeUser", name()},
            {"exceptionalLogout", {}},
            {"onStartPublishPresenter", {}},
            {"addUser", user()},
            {"removeSpeaker", {}},
            {"readySpeaker", user()},
            {"setAway", mode()},
            {"setMute", mode()},
            {"updateVideoOffMode", mode()},
            {"updateAwayModeOfPresenter", modeOfPresenter},
            {"updateVideoOffModeOfPresenter", modeOfPresenter},
            {"updateAudioOffModeOfPresenter", modeOfPresenter},
            {"noticeReconvertPresenterStream", mode()},
            {"recNotice", flag()},
            {"onChangeRoomStatus", roomStatus()},
            {"changeMovieStatus", Value::list({"movie", flag() ? 16 : 0, 0, false})},
            {"changeActiveSharingClient", Value::record({{"activation", flag()}})},
            {"setNewFmleOrigin", Value::record({{"id", name()}, {"length", 0}})},
            {"changeOpenOpinionaireStatus", flag()},
            {"setOpinionaireStatus", {}},
            {"noticeStartResearch", "key"},
            {"noticeStopResearch", "key"},
            {"onUpFile", {}},
            {"onDeleteFile", 0},
            {"receiveUndo", 0},
            {"receiveClearPage", 0},
        };
        const auto& happening = all[below(std::size(all))];
        // Remembered only if the change is really sent; otherwise the drawn user is dropped.
        if (happening.first == u"setPresentationChairman")
            _presenter = nextPresenter;
        return happening;
    }

    // Has to stay above _presenter, whose first value already draws from it.
    std::mt19937 _generator;
    Value _presenter = user();  ///< the last one
};

/// Of these the order counts.
const QStringList stories[] = {
    {"changeOpenOpinionaireStatus", "setOpinionaireStatus"},
    {"onChangeRoomStatus", "noticeStartResearch", "noticeStopResearch"},
    {"onUpFile", "onDeleteFile"},
    {"receiveUndo", "receiveClearPage"},
};

QString describe(const std::shared_ptr<UserData>& user)
{
    if (!user)
        return u"nobody"_s;
    return u"%1 away %2 muted %3 without camera %4"_s.arg(user->pid)
        .arg(user->isAVOffMode())
        .arg(user->isAudioOffMode())
        .arg(user->isVideoOffMode());
}

/// What a guest sees in the end.
QStringList play(const std::vector<News>& happenings, bool hasLongerBuffer)
{
    // Put in place before the core is fetched, so that the core meets these models from its start.
    const auto models = make<Models>();
    LiveModels::setCurrent(models);
    // The one difference between the two guests: two seconds of extra buffer or none.
    LiveDefine::createWithObject(Value::record({{"additionalBufferTime", hasLongerBuffer ? 2 : 0}}));
    const auto core = LiveCore::getInstance();
    const auto room = LiveRoomDataManager::getInstance();
    const auto users = UserList::getInstance();
    // One list for each story, because order counts only within a story. News of different stories
    // may change places between the guests.
    std::array<testing::Heard, std::size(stories)> heard;
    for (std::size_t i = 0; i < heard.size(); ++i)
        heard[i].listenTo(*LiveRemoteEventDispatcher::getInstance(), stories[i]);
    const auto broadcast = [](const QString& method, const Value& result) {
        LiveCommunicationStreamListener::getInstance()->onMulticast(
            Value::record({{"method", method}, {"result", result}}));
    };
    broadcast(u"onChangeRoomStatus"_s, Value::list({false}));  // what a guest learns first
    room->publishing.set(true);
    for (const News& news : happenings) {
        // Set before the news is sent, so that it meets the delays of its own moment. The function
        // refers to an element of happenings, which lives longer than the loop.
        LiveRemoteEventDispatcher::getInstance()->setStreamDelays([&] { return news.delays; });
        broadcast(news.method, news.result);
        letPass(news.afterMs);
    }
    // As long as the longest delay that can be drawn, so that the last news have arrived before
    // the room is looked at.
    letPass(3000);
    QStringList seen = {u"in front: "_s + models->front,
                        u"presenter: "_s + describe(users->presenter()),
                        u"speaker: "_s + describe(users->speaker()),
                        u"next speaker: "_s + describe(users->readySpeaker()),
                        u"on air: %1"_s.arg(room->publishing()),
                        u"recorded: %1"_s.arg(room->recording()),
                        u"poll's result is public: %1"_s.arg(room->isQuickEnqueteOpened()),
                        u"encoder: "_s + room->fmleOriginKey(),
                        u"converted: %1"_s.arg(room->reconvertingPresenterVideo()),
                        u"presenter off: %1 %2 %3"_s.arg(room->disabledPresenterAV())
                            .arg(room->audioSeminarMode())
                            .arg(room->disabledPresenterAudio())};
    // The stories are added in the order in which they were heard, so two news of one story that
    // changed places make the lists differ.
    for (const auto& story : heard)
        seen += story.join(u' ');
    // The next call of play must not find users, flags or waiting news of this one.
    core->destroy();
    Singletons::clear();
    return seen;
}

/// Some news wait for the delayed picture and others don't, but in the end it is the same room.
TEST(DelayedNewsTest, leaveTheSameRoomAsNewsThatDontWait)
{
    for (unsigned seed = 0; seed < 300; ++seed) {
        // Made once for each seed, so both guests get the very same news, pauses and delays.
        const auto happenings = Chance(seed).happenings();
        // Written out for the message of a failure: each news with its value, the pause after it
        // and the delays of presenter and speaker.
        QString script;
        for (const News& news : happenings)
            script += u"\n%1 %2, then %3 ms (%4, %5)"_s.arg(news.method, json::write(news.result))
                          .arg(news.afterMs)
                          .arg(news.delays.presenter)
                          .arg(news.delays.speaker);
        // An ASSERT, so the first seed that differs ends the test and its script isn't buried
        // under others.
        ASSERT_EQ(play(happenings, true), play(happenings, false)) << seed << script.toStdString();
    }
}

}  // namespace
}  // namespace aulivo
