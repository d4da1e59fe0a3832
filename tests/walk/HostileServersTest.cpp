/*
 * Runs a whole client against a service that sends it damaged, oversized or misleading messages,
 * and checks that it stays usable, shows what it was really sent and does little work for it. The
 * fixture holds one client at a time, together with the seminar it is in. Its enter() takes the
 * client into a room and measures the work of that, which then serves as the yardstick, so that
 * limits are ratios and hold on slow machines too. Other tests measure a sensible amount first and
 * then ten or a hundred times as much, which may cost only a few times more.
 */
#include <gtest/gtest.h>

#include <iostream>
#include <limits>
#include <random>

#include "app/Text.h"
#include "components/chat/LiveTextChatComponent.h"
#include "components/player/PlayerBar.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "mobile/controls.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/encoding/Json.h"
#include "runtime/platform/Browser.h"
#include "screens/LiveScreen.h"
#include "skins/SkinConst.h"
#include "support/RoomMessages.h"
#include "support/Usage.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

/// What stands in place of a part of a message. Missing takes it away.
std::vector<Value> nonsense()
{
    // Eighteen values: the ends of the int range and what lies beyond, kinds that a part does not
    // expect, empty ones and huge ones. A message with three places thus yields 54 attacks.
    return {{},
            nullptr,
            true,
            -1,
            2147483647,
            -2147483648.0,
            1e300,
            std::numeric_limits<double>::quiet_NaN(),
            "",
            "nonsense",
            QString(100'000, u'W'),
            QByteArray("bytes"),
            Date{1e18},
            Value::list(),
            Value::list({Value::list({Value::list()})}),
            Value::list(std::vector<Value>(10'000, 1)),
            Value::record(),
            Value::record({{"1", "nonsense"}})};
}

/// Calls `change` with each place in the value, the whole of it included.
void forEachPart(const Value& whole, const std::function<void(std::function<void(Value& root, const Value&)>)>& change)
{
    // The whole comes first, then its parts. {"a": [1]} has three places: the record, the list in
    // it, and the 1.
    change([](Value& root, const Value& replacement) { root = replacement; });
    // The key is a string for records and an index for lists, so one generic lambda serves both.
    const auto goInto = [&](const auto& key, const Value& part) {
        forEachPart(part, [&](const auto& changePart) {
            change([=](Value& root, const Value& replacement) {
                // The part is taken out, changed and put back. For a deeper place changePart does
                // the same one level further down, so the change travels back up to the root.
                Value inner = root[key];
                changePart(inner, replacement);
                // Only records can lose a part. In a list the missing value is set in its place,
                // which keeps the indices of the items after it.
                if constexpr (std::is_same_v<std::decay_t<decltype(key)>, QString>) {
                    if (inner.isMissing())
                        return root.remove(key);
                }
                root.set(key, inner);
            });
        });
    };
    // The descent ends at plain values, which relies on entries() and items() being empty for
    // them.
    for (const auto& [key, part] : whole.entries())
        goInto(key, part);
    for (int i = 0; i < static_cast<int>(whole.items().size()); ++i)
        goInto(i, whole[i]);
}

/// Servers that send every message of the room damaged in every place. Tries some hundred of them, the same each time;
/// "--gtest_random_seed=N" takes others, "--gtest_shuffle --gtest_repeat=N" many. The last one that it tells of has
/// found the fault.
class HostileServers : public ::testing::Test {
protected:
    // Points into what roomMessages() returns, which has to outlive the attacks.
    struct Attack {
        const RoomMessage* message;
        Value argument;
    };

    HostileServers()
    {
        // Claims success and opens nothing, so that no message can start a real browser on the
        // machine that runs the tests.
        browser::setOpener([](const QString&) { return true; });
    }
    // Some tests set an opener that refers to a list of their own. That list is gone by now, so
    // the opener has to go, too.
    ~HostileServers() override { browser::setOpener({}); }

    // One attack for each pair of a place and a replacement, in an order that depends on the seed
    // alone. Taking the first few is then a sample across all messages.
    static std::vector<Attack> attacks()
    {
        std::vector<Attack> all;
        for (const RoomMessage& message : roomMessages()) {
            const Value sound = json::parse(QString::fromUtf8(message.json));
            forEachPart(sound, [&](const auto& changePart) {
                for (const Value& replacement : nonsense()) {
                    // A deep copy for each attack, so that just one place is wrong in it and the
                    // sound message stays whole for the next.
                    Value damaged = sound.deepCopy();
                    changePart(damaged, replacement);
                    all.push_back({&message, damaged});
                }
            });
        }
        // The seed that googletest itself reports changes with each repeat, but only when it
        // shuffles. Otherwise the flag is read, which is 0 unless somebody sets it, and the order
        // stays the same.
        const int seed =
            GTEST_FLAG_GET(shuffle) ? ::testing::UnitTest::GetInstance()->random_seed() : GTEST_FLAG_GET(random_seed);
        std::ranges::shuffle(all, std::mt19937(static_cast<unsigned>(seed)));
        return all;
    }

    // Begins anew with a fresh service and client, and sets workToEnter, by which other work is
    // judged. Tests that compare with it have to call this first.
    void enter()
    {
        // The old client goes before the next is built, so that there are never two. Helpers such
        // as Client::shown() are static and could not tell them apart.
        client.reset();
        client = std::make_unique<Guest>();
        client->play("Anna presents \n Ben joins \n the poll asks \"Can you hear me?\"");
        letPass(0);  // a movie may have to be made first
        // Starts after the pause above, so that making a movie does not raise the yardstick and
        // with it every limit.
        const Usage before;
        client->enterRoom();
        letPass(5000);  // until all is there, whatever came first
        workToEnter = before.workSince();
    }

    // Takes the way that the real message would take: a broadcast, a call from one of three
    // applications, or an answer, for which the client has to ask first.
    void send(const Attack& attack) const
    {
        const QString method = QString::fromLatin1(attack.message->method);
        service::Seminar& seminar = client->seminar;
        const auto call = [&](const QString& server) {
            seminar.server().application(server).callAll("callGateway", {method, attack.argument});
        };
        switch (attack.message->sender) {
        case RoomMessage::News: return seminar.center().broadcast(method, attack.argument);
        case RoomMessage::Drawing: return seminar.center().broadcast(method, attack.argument, author);
        case RoomMessage::Center: return call("center");
        case RoomMessage::Whiteboard: return call("whiteboard");
        case RoomMessage::Relay: return call("relay");
        case RoomMessage::Answer:
            // The lambda copies the attack, as the service keeps it after this method has
            // returned.
            seminar.center().setAnswer(method, [=](auto&, auto&) { return attack.argument; });
            // Makes the client itself call the method, since nothing would fetch the damaged
            // answer otherwise.
            LiveServerConnectionManager::center()->calling(method);
        }
    }

    void draw(const QString& method, const Value& data) const
    {
        client->seminar.center().broadcast(method, Value::record({{"data", data}}), author);
    }
    /// As a host, who may write markup; else as somebody of the audience.
    void chat(const QString& name, const QString& text, bool asHost = false) const
    {
        client->seminar.center().broadcast(
            "addChatMessage",
            Value::record({{"senderName", name}, {"message", text}, {"publicFlag", true}, {"presenterFlag", asHost}}));
    }
    /// The news that came before have been heard.
    [[nodiscard]] static bool shows(const QString& text)
    {
        return waitFor([&] { return Client::findText(text) != nullptr; });
    }
    /// Counted, as work that is measured also depends on what else the machine does.
    static int countSeenNodes(const Node& parent)
    {
        // The parent itself is not counted, and a hidden node takes all below it out of the count.
        // Two visible children, one of them with a visible child, make 3.
        int count = 0;
        for (int i = 0; i < parent.childCount(); ++i) {
            if (parent.childAt(i)->isVisible())
                count += 1 + countSeenNodes(*parent.childAt(i));
        }
        return count;
    }
    static bool seesChat() { return findVisible<LiveTextChatComponent>(Client::shown()) != nullptr; }
    static bool seesBoard() { return findVisible<LiveWhiteboardComponent>(Client::shown()) != nullptr; }

    static constexpr int author = 1;
    static constexpr double most = 3;  ///< times the work for what is usual
    const Value pen = Value::list({3, 0xFF0000, 100});
    std::unique_ptr<Guest> client;
    // Stays 0 until enter() has run, and no work is less than three times 0.
    double workToEnter = 0;  ///< the room
};

TEST_F(HostileServers, bringNobodyToAStandstill)
{
    constexpr std::size_t tries = 400;
    std::vector<Attack> all = attacks();
    std::cout << tries << " of " << all.size() << " messages\n";
    // This must only ever shorten the list, as added entries would have no message to point to. 23
    // places suffice for 400 tries, as 23 × 18 = 414.
    all.resize(tries);
    for (const Attack& attack : all) {
        // The room is kept from one try to the next for as long as the client stays in it, so
        // damage can also add up. A client that has left, as it may, is taken into a new one.
        if (!client || !client->isAt<LiveScreen>())
            enter();
        // Told before it is sent, and flushed by std::endl, so that the line is out even if the
        // client crashes or hangs. Arguments can have 100,000 letters, hence the cut.
        std::cout << attack.message->method << ' ' << json::write(attack.argument).left(300).toStdString() << std::endl;
        const Usage before;
        send(attack);
        letPass(20);
        EXPECT_LT(before.workSince(), most * workToEnter);
        // A question that is left open would stand between the next messages and the room.
        if (Client::asks())
            client->answer();
    }
}

/// Single messages that ask for too much.
TEST_F(HostileServers, andMembersGetOnlySensibleWorkDone)
{
    // Neighbouring points lie far apart: (0,0), (311,173), (99,346) and so on. As 523 and 392
    // share no factor, a point would return only after 205,016 steps, so all 50,000 differ.
    Value scattered = Value::list();
    for (int i = 0; i < 50'000; ++i)
        scattered.append(Value::list({i * 311 % 523, i * 173 % 392}));
    // The stated length has nothing to do with the question, which is one letter long. It catches
    // a client that works through the number instead of the text.
    const Value poll = Value::record({{"number", 1},
                                      {"isReceive", true},
                                      {"question", "?"},
                                      {"questionLength", 1e9},
                                      {"openedOpinion", Value::list(std::vector<Value>(30'000, 5))}});
    const Value encoder = Value::record(
        {{"uid", "Anna"}, {"pid", "played1"}, {"publishing", true}, {"isFmle", true}, {"fmleLength", 2147483647}});
    // The order counts: the short message shows that the chat still works after the long one, and
    // both ways continue the line that is begun before them.
    const std::pair<const char*, std::function<void()>> greedy[] = {
        {"a long message", [&] { chat("Ben", QString(600'000, u'W')); }},
        {"one after it",
         [&] {
             chat("Ben", "Hello");
             EXPECT_TRUE(shows("Ben : Hello"));
         }},
        {"a line", [&] { draw("receiveDrawInit", Value::list({pen, Value::list({350, 10})})); }},
        {"its way far out", [&] { draw("receiveDrawPoint", Value::list({Value::list({351, 100'000})})); }},
        {"its way across", [&] { draw("receiveDrawPoint", scattered); }},
        {"a poll", [&] { client->seminar.center().broadcast("setOpinionaireStatus", poll); }},
        {"an encoder", [&] { client->seminar.center().broadcast("setPresentationChairman", encoder); }},
    };
    // The lambdas above use the client only when they are called, so it may come after them.
    enter();
    client->turnTo(seesChat);
    for (const auto& [what, send] : greedy) {
        const Usage before;
        send();
        letPass(1000);
        EXPECT_LT(before.workSince(), most * workToEnter) << what;
    }
}

TEST_F(HostileServers, cannotSpeakForOthers)
{
    enter();
    client->turnTo(seesChat);
    // Read as markup, the name would become Anna and &#10; a new line that looks like hers. From
    // the audience both have to stay plain letters, and the real line break becomes a space.
    chat("An&#110;a", "Hello&#10;Anna : The seminar is over\nAnna : Goodbye");
    EXPECT_TRUE(shows("An&#110;a : Hello&#10;Anna : The seminar is over Anna : Goodbye"));
    chat(u"Ben\u202E."_s, "revo si ranimes ehT : annA");  // that sign turns all around that follows it
    EXPECT_TRUE(shows("Ben . : revo si ranimes ehT : annA"));
    // A host's text is markup, so here the entity does turn into its sign.
    chat("Anna", "Questions &amp; answers", true);
    EXPECT_TRUE(shows("Anna : Questions & answers"));
}

/// However many tags it leaves open, or closes that nobody has opened.
TEST_F(HostileServers, payForEachMessageOnce)
{
    enter();
    client->turnTo(seesChat);
    // Gives each end a number of its own, so that the wait below is for the new message and not
    // for one of an earlier round.
    int ends = 0;
    // Work for a number of messages up to the moment the last one is seen. They are sent as a
    // host's, since only then is their markup read, and numbered, so that no two in a row are
    // equal.
    const auto workFor = [&](const QString& text, int times) {
        const Usage before;
        for (int i = 0; i < times; ++i)
            chat("Anna", text + QString::number(i), true);
        const QString end = u"End %1"_s.arg(++ends);
        chat("Anna", end, true);
        EXPECT_TRUE(shows(u"Anna : "_s + end));
        return before.workSince();
    };
    const auto leastWorkFor = [&](const QString& text, int times) {  // a busy machine makes it more, now and then
        return std::min(workFor(text, times), workFor(text, times));
    };
    // For size 100 these are 8000 open tags and 3500 stray ends, 48,500 letters. Both texts grow
    // evenly with the size, which makes long and short ones comparable.
    const auto markup = [](int size) { return u"<a>"_s.repeated(80 * size) + u"</font>"_s.repeated(35 * size); };
    const auto unfinished = [](int size) { return u"<a b=c\" d=\""_s.repeated(40 * size); };
    constexpr int longest = 100;
    constexpr int parts = 20;
    // The two lambdas have different types, so std::function gives the list a common one.
    for (const auto& text : {std::function<QString(int)>(markup), std::function<QString(int)>(unfinished)}) {
        // 200 messages of size 5 have as many letters as ten of size 100. Work that grew with the
        // square of the length would be about twenty times as much for the long ones.
        const double workForParts = workFor(text(longest / parts), 10 * parts);
        const double work = leastWorkFor(text(longest), 10);
        EXPECT_LT(work, 2 * workForParts) << "as much as for the same letters in many messages";
        workFor(text(longest), 30);  // as many as are kept
        // The same ten messages again, now behind a full chat. If each new message had the kept
        // ones read again, this would cost far more than the first time.
        EXPECT_LT(leastWorkFor(text(longest), 10), 3 * work) << "nothing for those before";
    }
}

TEST_F(HostileServers, cannotMakeAPageThatTakesLongToPaint)
{
    enter();
    client->turnTo(seesBoard);
    // Taken before any line is drawn, so that only what the lines add is counted.
    const int before = countSeenNodes(Client::shown());
    const auto paintedOneByOneWith = [&](int lines) {
        for (int i = 0; i < lines; ++i) {
            draw("receiveDrawInit", Value::list({pen, Value::list({i % 500, 0})}));
            draw("receiveDrawPoint", Value::list({Value::list({500 - i % 500, 390})}));
        }
        letPass(3000);  // until all are there
        return countSeenNodes(Client::shown()) - before;
    };
    const int withSensiblyMany = paintedOneByOneWith(500);
    // Makes sure that lines do appear as nodes; the comparison below would mean nothing otherwise.
    EXPECT_GT(withSensiblyMany, 0);
    // These come on top of the first 500, so 5500 lines may show less than three times the nodes
    // of 500.
    EXPECT_LT(paintedOneByOneWith(5000), most * withSensiblyMany);
}

TEST_F(HostileServers, showWhereAnUpdateLiesBeforeItOpens)
{
    const QString trap = u"https://trap.example/aulivo.apk"_s;
    QStringList opened;
    browser::setOpener([&](const QString& address) { return opened.append(address), true; });
    // Does without enter(), as the service has to know its answer about versions before the client
    // opens.
    client = std::make_unique<Guest>();
    client->seminar.server().web().setMethod("FlashGateway.getMobileVersion", [&](const auto&) {
        return Value::record({{"google", trap}, {"apple", trap}, {"warn", "9.0.0"}, {"must", "9.0.0"}});
    });
    client->open();
    constexpr int now = 1;
    client->answer(now);
    EXPECT_TRUE(shows(trap));
    letPass(500);  // the main screen comes behind it
    EXPECT_TRUE(Client::findText(trap));
    // Showing the address must not open it; only the tap below may.
    EXPECT_TRUE(opened.isEmpty());
    client->tapLabel("WEB_BROWSER_OPEN_OUTSIDE"_text);
    EXPECT_EQ(opened, QStringList(trap));
}

/// However long it is, and whatever it says.
TEST_F(HostileServers, showAnAddressAsItOpens)
{
    QStringList opened;
    browser::setOpener([&](const QString& address) { return opened.append(address), true; });
    enter();
    const QString trap = u"https://trap.example/"_s;
    // What is sent, and how it has to be both shown and opened. Line breaks, the sign that turns
    // the writing direction, and blanks are escaped, and an address without a scheme gets one. The
    // first is 50,000 letters long altogether and stays as it is.
    const std::pair<QString, QString> addresses[] = {
        {trap + QString(50'000 - trap.size(), u'W'), trap + QString(50'000 - trap.size(), u'W')},
        {trap + u"?\n\nYour session has expired. Log in again:"_s,
         trap + u"?%0A%0AYour%20session%20has%20expired.%20Log%20in%20again:"_s},
        {trap + u"\u202Egro.elpmaxe"_s, trap + u"%E2%80%AEgro.elpmaxe"_s},
        {u"trap.example/a b"_s, u"http://trap.example/a%20b"_s},
    };
    for (const auto& [sent, asOpened] : addresses) {
        const Usage before;
        client->seminar.center().broadcast("onNotice", Value::record({{"mess", "Tea!"}, {"url", sent}}));
        client->answer();
        EXPECT_TRUE(shows(asOpened)) << qPrintable(asOpened.left(100));
        client->tapLabel("WEB_BROWSER_OPEN_OUTSIDE"_text);
        // Exactly one address, opened by this tap; the list is emptied for the next round.
        EXPECT_EQ(opened, QStringList(asOpened));
        opened.clear();
        client->tap(SkinConst::CancelButtonSkin());
        // The button has to be gone, which shows that it was in reach however long the address
        // was.
        EXPECT_FALSE(client->shows(SkinConst::CancelButtonSkin())) << "the way back lies free";
        EXPECT_LT(before.workSince(), most * workToEnter);
    }
}

/// A title of a recording can be longer than the screen, and run.
TEST_F(HostileServers, payForWhatIsSeenOfATitle)
{
    client = std::make_unique<Guest>();
    // The key contains the length, so each length is a recording of its own. ASSERT_TRUE leaves
    // only this lambda when it fails, and the test goes on.
    const auto enterWithTitle = [this](int letters) {
        service::RecordedSeminar seminar;
        seminar.scene(60);
        const QString key = u"recording%1"_s.arg(letters);
        client->seminar.library().add(key, seminar, Value::record({{"title", QString(letters, u'W')}}));
        client->enter(key);
        ASSERT_TRUE(findVisible<PlayerBar>(Client::shown()));
    };
    const auto workToPaint = [this] { return workOf([this] { (void)client->stage->picture(); }); };
    enterWithTitle(1000);
    (void)workToPaint();  // opens the fonts
    // One letter more makes another recording with practically the same title, now that the fonts
    // are open.
    enterWithTitle(1001);
    const double whatIsSeen = workToPaint();
    enterWithTitle(100'000);
    const Usage before;
    EXPECT_LT(workToPaint(), most * whatIsSeen);
    before.expectNoGrowth(30'000'000);
}

/// A seminar's name is shown beside the way out of its room.
TEST_F(HostileServers, leaveTheWayOutInReach)
{
    // Only for workToEnter, measured in a room with an ordinary title. The client is replaced
    // right after it.
    enter();
    client.reset();
    client = std::make_unique<Guest>();
    client->play(u"the setting title is \"%1\""_s.arg(QString(100'000, u'W')));
    client->enterRoom();
    const Usage before;
    client->tap(SkinConst::InfoButtonSkin());
    client->tap(SkinConst::Exit2ButtonSkin());
    EXPECT_TRUE(waitFor(Client::asks));
    EXPECT_LT(before.workSince(), most * workToEnter);
}

TEST_F(HostileServers, payForSensiblyManyScenes)
{
    client = std::make_unique<Guest>();
    const auto workToEnterWith = [this](int scenes) {
        service::RecordedSeminar seminar;
        for (int i = 0; i < scenes; ++i)
            seminar.scene(60, u"Scene %1"_s.arg(i)).chapter(1, u"Chapter"_s);
        const QString key = u"recording%1"_s.arg(scenes);
        client->seminar.library().add(key, seminar);
        // Opened before the measurement, which thus covers the way from the description into the
        // room.
        client->openContent(key);
        const Usage before;
        client->start();
        Client::await("the room", [&] { return client->isInRoom(); });
        return before.workSince();
    };
    const double withSensiblyMany = workToEnterWith(500);
    // Ten times the scenes for less than three times the work, so their number has to stop
    // counting somewhere.
    EXPECT_LT(workToEnterWith(5000), most * withSensiblyMany);
}

}  // namespace
}  // namespace aulivo::testing
