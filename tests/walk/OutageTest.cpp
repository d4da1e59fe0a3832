/*
 * Takes servers or the network away from a client in the room and checks that picture, movie and
 * board are back within a given time. WatchedRoom holds the measure: faults() names what doesn't
 * play or isn't drawn, and holdsWithin() lets time pass until a condition is met. The fixtures
 * built on it differ in how the break happens: for a while, for good, for connected clients alone,
 * or from one host to the next. Before a break the tests wait until the room is as it should be,
 * so that later faults come from the break.
 */
#include <gtest/gtest.h>

#include "business/video/LiveMovieControlModel.h"
#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/display/Stage.h"
#include "runtime/media/streams/PlayStream.h"
#include "screens/LiveScreen.h"
#include "skins/SkinConst.h"
#include "support/PlayedTime.h"
#include "support/waitFor.h"
#include "walk/Guest.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo::testing {
namespace {

// Stands for the client's own network where a server's name is expected. It is compared as a
// pointer and not by its text, so a case has to use this constant itself.
constexpr const char* network = "";

/// A server, or the client's own network, is away for a while.
struct Outage {
    const char* server;
    const char* fault;  ///< of the server
    double seconds;
    double mendedWithin;         ///< seconds after its end
    const char* meanwhile = "";  ///< what else is on
    double forSeconds = 2;       ///< before the outage
};

std::ostream& operator<<(std::ostream& out, const Outage& outage)
{
    return out << (outage.server == network ? "network" : outage.server) << ' ' << outage.fault << ' ' << outage.seconds
               << " s " << outage.meanwhile << ' ' << outage.forSeconds;
}

/// Is as it is for somebody who joins now, or has faults.
class WatchedRoom : public ::testing::Test {
protected:
    /// What isn't as it should be.
    [[nodiscard]] QStringList faults() const
    {
        QStringList faults;
        // Without the room, or with a question in front of it, the rest can't be judged, so this
        // is the one fault given.
        if (!client.isAt<LiveScreen>() || Client::asks())
            return {u"the room"_s};
        const auto plays = [](const std::shared_ptr<VideoComponentModel>& model) {
            constexpr double usualSeconds = 1;
            // Something must have arrived, and the silence since then must be shorter than a
            // second; a paused stream doesn't count as playing.
            return model && model->ns() && !model->pausing() && model->ns()->arrivesSinceMs() > 0 &&
                   model->ns()->secondsOfSilence() < usualSeconds;
        };
        if (!plays(VideoPlayModeManager::presenterVideoModel()))
            faults += u"presenter"_s;
        // A movie is looked at only while its status isn't NEUTRAL, so cases without one need no
        // picture of it.
        const bool hasMovie = LiveMovieControlModel::getInstance()->status() != MoviePlayData::NEUTRAL;
        if (hasMovie && !plays(VideoPlayModeManager::movieVideoModel()))
            faults += u"movie"_s;
        if (boardColour() != Qt::red)
            faults += u"board"_s;
        return faults;
    }
    [[nodiscard]] static QColor boardColour()
    {
        const auto board = WhiteboardStatusManager::getInstance()->mainViewPort();
        // The tests draw a line from 100,300 to 200,300, and 150,300 is its middle. On the white
        // ground an empty board gives white there.
        return drawToPicture(*board, {524, 393}, {.ground = Qt::white}).pixelColor(150, 300);
    }

    [[nodiscard]] bool isWhole() const { return faults().isEmpty(); }
    /// Looks ten times a second only: each look paints the board.
    static bool holdsWithin(double seconds, const std::function<bool()>& condition)
    {
        constexpr double pauseMs = 100;
        // The last pause is cut to what is left: 0.25 seconds pass as 100, 100 and 50 ms. The
        // condition is asked once more at the end, so it must bear two calls at the same moment.
        for (double leftMs = seconds * 1000; leftMs > 0 && !condition(); leftMs -= pauseMs)
            letPass(std::min(pauseMs, leftMs));
        return condition();
    }

    Guest client;
};

class LiveOutage : public WatchedRoom, public ::testing::WithParamInterface<Outage> {
protected:
    void begin()
    {
        const Outage& outage = GetParam();
        if (outage.server == network)
            return client.loseNetwork();
        const QString server = QString::fromLatin1(outage.server);
        const QString fault = QString::fromLatin1(outage.fault);
        // New connections get the fault first, then the present ones: the other way round, a
        // client that comes back at once might find a working server.
        client.play(u"the %1 %2 at connect"_s.arg(server, fault));
        client.play(u"the %1 %2"_s.arg(server, fault == u"falls silent" ? fault : u"hangs up"_s));
    }
    void end()
    {
        if (GetParam().server == network)
            client.findNetwork();
        else
            client.play(u"the %1 recovers"_s.arg(QString::fromLatin1(GetParam().server)));
    }
};

TEST_P(LiveOutage, leavesNoTrace)
{
    client.play("Anna presents\nthe board shows page 1");
    client.enterRoom();
    client.play(QString::fromLatin1(GetParam().meanwhile));
    letPass(GetParam().forSeconds * 1000);
    // The red line isn't drawn yet, so the board is the one fault that must be there, and the rest
    // has to play.
    ASSERT_TRUE(holdsWithin(10, [this] { return faults() == QStringList{u"board"_s}; }))
        << faults().join(u' ').toStdString();
    begin();
    // Seconds times 500 is half the outage in ms: of 20 seconds, 10 pass before the page and the
    // line change and 10 after. A client cut off from the board misses both and has to catch up on
    // them.
    letPass(GetParam().seconds * 500);
    client.play("the board shows page 2\nthe board shows the line [[100, 300], [200, 300]]");
    letPass(GetParam().seconds * 500);
    end();
    EXPECT_TRUE(holdsWithin(GetParam().mendedWithin, [this] { return isWhole(); }))
        << faults().join(u' ').toStdString();
    // A repair that starts late, or twice, could break the room again; ten seconds on it must
    // still be whole.
    letPass(10'000);
    EXPECT_TRUE(holdsWithin(1, [this] { return isWhole(); })) << "a while later: " << faults().join(u' ').toStdString();
}

constexpr double soon = 5.5;
constexpr double afterOnePause = 11.5;  // of up to ten seconds, and the way to the server

// For silence the time allowed stays at 5.5 seconds whether it lasted 5 or 60, so a long outage
// mustn't cost more than a short one. For a server that hangs up it grows from 1 to 11.5 seconds
// and stays there, as 10 and 60 seconds share that limit.
constexpr Outage outages[] = {
    {network, "", 5, soon},
    {network, "", 20, soon},
    {network, "", 60, soon},
    {"relay", "falls silent", 5, soon},
    {"relay", "falls silent", 20, soon},
    {"relay", "falls silent", 60, soon},
    {"whiteboard", "falls silent", 5, soon},
    {"whiteboard", "falls silent", 20, soon},
    {"whiteboard", "falls silent", 60, soon},
    {"whiteboard", "hangs up", 0, 1},
    {"whiteboard", "hangs up", 1, 2.5},
    {"whiteboard", "hangs up", 10, afterOnePause},
    {"whiteboard", "hangs up", 60, afterOnePause},
    {network, "", 5, soon, "Maria speaks"},
    {network, "", 20, soon, "Maria speaks"},
    {network, "", 60, soon, "Maria speaks"},
    {network, "", 5, soon, "the movie plays"},
    {network, "", 5, soon, "the movie plays", 0},
    {network, "", 20, soon, "the movie plays"},
    {network, "", 60, soon, "the movie plays"},
};

INSTANTIATE_TEST_SUITE_P(Servers, LiveOutage, ::testing::ValuesIn(outages));

/// The way to a server is closed without a word, as when its host fails. Who joins now takes another one.
struct Vanished {
    const char* server;
    const char* settings;   ///< which others there are
    double replacedWithin;  ///< seconds
    double reloadedWithin;  ///< after the next time, when the user asks for it
};

std::ostream& operator<<(std::ostream& out, const Vanished& vanished)
{
    return out << vanished.server << ' ' << vanished.settings;
}

class VanishedServer : public WatchedRoom, public ::testing::WithParamInterface<Vanished> {
protected:
    /// Longer than for the moment in which a stream begins anew.
    [[nodiscard]] bool isWholeAgain()
    {
        // Holds once no fault has been seen for more than 1500 ms: after one at 4000, from just
        // past 5500 on. Faults are noticed only when this is called, so it has to be asked often,
        // as holdsWithin() does.
        const double now = Schedule::instance().now();
        if (!isWhole())
            _brokenAtMs = now;
        return now - _brokenAtMs > 1500;
    }

private:
    double _brokenAtMs = 0;
};

TEST_P(VanishedServer, isReplaced)
{
    const auto [server, settings, replacedWithin, reloadedWithin] = GetParam();
    client.play(QString::fromLatin1(settings));
    client.play("Anna presents\nthe board shows the line [[100, 300], [200, 300]]");
    client.enterRoom();
    client.showPeople();
    client.play("the movie plays");
    letPass(2000);
    for (const double within : {replacedWithin, reloadedWithin}) {
        SCOPED_TRACE(within);
        ASSERT_TRUE(holdsWithin(10, [this] { return isWholeAgain(); })) << faults().join(u' ').toStdString();
        client.loseWayTo(QString::fromLatin1(server));
        // The loss must show first, else the check below could be met by the room as it was
        // before.
        EXPECT_TRUE(holdsWithin(10, [this] { return !isWholeAgain(); }));
        letPass(1000);
        if (within == reloadedWithin)
            client.tap(SkinConst::ReloadButtonSkin());
        // The limit includes the 1.5 seconds without a fault that isWholeAgain() asks for: with
        // 14, the last fault must be gone after about 12.5.
        EXPECT_TRUE(holdsWithin(within, [this] { return isWholeAgain(); })) << faults().join(u' ').toStdString();
    }
}

constexpr Vanished vanishedServers[] = {
    {"relay", R"(the setting quazelCdnApplicationName is "relay"
                 the setting quazelCdnAddressList is ["127.0.0.2", "127.0.0.3"])",
     14, 9},
    // Its loss shows before the other one answers
    {"relay", R"(the setting protocolList is [{"protocol": "rtmp", "port": 1935}]
                 the setting quazelCdnApplicationName is "relay"
                 the setting quazelCdnAddressList is ["127.0.0.2", "127.0.0.3"])",
     14, 9},
    // The way to the secondary one leads by the primary, which is back the next time
    {"relay",
     R"(the setting relayServers is [{"type": 1, "address": "127.0.0.2", "applicationName": "relay"}, {"type": 1, "address": "127.0.0.3", "applicationName": "relay"}])",
     27, 9},
    {"cdn", R"(the setting relayServers is [{"type": 3}])", 17, 6},
    {"movie", "", 17, 17},
};

INSTANTIATE_TEST_SUITE_P(Servers, VanishedServer, ::testing::ValuesIn(vanishedServers));

/// What a server has promised to those who are connected never comes, while others are served.
class HangingConnection : public WatchedRoom,
                          public ::testing::WithParamInterface<std::pair<const char*, const char*>> {};

TEST_P(HangingConnection, isReplacedHoweverOften)
{
    const auto [server, settings] = GetParam();
    client.play(QString::fromLatin1(settings));
    client.play("Anna presents\nthe board shows the line [[100, 300], [200, 300]]");
    client.enterRoom();
    client.showPeople();
    client.play("the movie plays");
    for (int time = 1; time <= 4; ++time) {
        SCOPED_TRACE(time);
        ASSERT_TRUE(holdsWithin(10, [this] { return isWhole(); })) << faults().join(u' ').toStdString();
        letPass(3000);
        // Nothing here plays a recovery, so the room has to become whole by way of a new
        // connection.
        client.play(u"the %1 falls silent"_s.arg(QString::fromLatin1(server)));
        letPass(2000);
        EXPECT_FALSE(isWhole());
        EXPECT_TRUE(holdsWithin(8, [this] { return isWhole(); })) << faults().join(u' ').toStdString();
    }
}

INSTANTIATE_TEST_SUITE_P(Servers, HangingConnection,
                         ::testing::Values(std::pair("cdn", R"(the setting relayServers is [{"type": 3}])"),
                                           std::pair("relay", ""), std::pair("movie", "")));

/// A CDN and a custom relay stand in for each other.
struct StandIns {
    const char* relays;
    bool hangsUp;  ///< on who was asleep; else it falls silent
};

std::ostream& operator<<(std::ostream& out, const StandIns& standIns)
{
    return out << standIns.relays << (standIns.hangsUp ? " hang up" : " fall silent");
}

class StandInRelays : public WatchedRoom, public ::testing::WithParamInterface<StandIns> {
protected:
    // Both must match what the test gives out: the first the answer to /fcs/ident, the second
    // customRelayAddressList. lose() goes by them to name the server that hangs up.
    const QString cdn = u"127.0.0.5"_s;
    const QString custom = u"127.0.0.4"_s;

    void lose(const QString& host)
    {
        if (GetParam().hangsUp) {
            PlayedTime::current()->sleep(20'000);
            // Whatever isn't the cdn counts as the relay, which also fits the secondary one, as
            // its application is "relay" too.
            client.play(host == cdn ? "the cdn hangs up" : "the relay hangs up");
        }
        client.loseHost(host);
    }
};

TEST_P(StandInRelays, bringThePictureBackHoweverOften)
{
    client.seminar.server().web().set("/fcs/ident", service::HttpResponse::xml("<fcs><ip>127.0.0.5</ip></fcs>"));
    client.play(QString::fromLatin1(GetParam().relays));
    client.play(R"(the setting customRelayAddressList is ["127.0.0.4"]
                   the setting customRelayApplicationName is "relay"
                   Anna presents
                   the board shows the line [[100, 300], [200, 300]])");
    client.enterRoom();
    // There are two hosts, or three with the secondary one, so in six turns the client has to
    // return to hosts it has lost before. Which one is in use is asked anew each time.
    for (int turn = 0; turn < 6; ++turn) {
        SCOPED_TRACE(turn);
        ASSERT_TRUE(holdsWithin(15, [this] { return isWhole(); })) << faults().join(u' ').toStdString();
        letPass(5000);
        lose(LiveServerConnectionManager::relay()->domain());
        letPass(3000);
    }
}

constexpr const char* oneRelay = R"(the setting relayServers is [{"type": 3}])";
constexpr const char* withSecondary =
    R"(the setting relayServers is [{"type": 3}, {"type": 1, "address": "127.0.0.6", "applicationName": "relay"}])";

// Two sets of relays, each with both ways of losing a host.
INSTANTIATE_TEST_SUITE_P(Relays, StandInRelays,
                         ::testing::Values(StandIns{oneRelay, false}, StandIns{oneRelay, true},
                                           StandIns{withSecondary, false}, StandIns{withSecondary, true}));

}  // namespace
}  // namespace aulivo::testing
