#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <iostream>
#include <random>

#include "data/ConnectionType.h"
#include "foundation/messages/RemoteMessages.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/encoding/Json.h"
#include "runtime/platform/Browser.h"
#include "screens/LiveScreen.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

struct Message {
    const char* from;  ///< a server; "answer": to a call of the client; "news": to everybody
    const char* method;
    const char* sound;
};

const Message messages[] = {
#include "walk/RoomMessages.inc"
};

/// What stands in place of a part of a message. Missing takes it away.
std::vector<Value> nonsense()
{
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
    change([](Value& root, const Value& replacement) { root = replacement; });
    const auto goInto = [&](const auto& key, const Value& part) {
        forEachPart(part, [&](const auto& changePart) {
            change([=](Value& root, const Value& replacement) {
                Value inner = root[key];
                changePart(inner, replacement);
                if constexpr (std::is_same_v<std::decay_t<decltype(key)>, QString>) {
                    if (inner.isMissing())
                        return root.remove(key);
                }
                root.set(key, inner);
            });
        });
    };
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
    struct Attack {
        const Message* message;
        Value argument;
    };

    HostileServers()
    {
        browser::setOpener([](const QString&) { return true; });
    }
    ~HostileServers() override { browser::setOpener({}); }

    static std::vector<Attack> attacks()
    {
        std::vector<Attack> all;
        for (const Message& message : messages) {
            const Value sound = json::parse(QString::fromUtf8(message.sound));
            forEachPart(sound, [&](const auto& changePart) {
                for (const Value& replacement : nonsense()) {
                    Value damaged = sound.deepCopy();
                    changePart(damaged, replacement);
                    all.push_back({&message, damaged});
                }
            });
        }
        const int seed =
            GTEST_FLAG_GET(shuffle) ? ::testing::UnitTest::GetInstance()->random_seed() : GTEST_FLAG_GET(random_seed);
        std::ranges::shuffle(all, std::mt19937(static_cast<unsigned>(seed)));
        return all;
    }

    void enter()
    {
        client.reset();
        client = std::make_unique<Guest>();
        client->play("Anna presents \n Ben joins \n the poll asks \"Can you hear me?\"");
        client->enterRoom();
    }

    void send(const Attack& attack) const
    {
        const QString from = QString::fromLatin1(attack.message->from);
        const QString method = QString::fromLatin1(attack.message->method);
        service::Seminar& seminar = client->seminar;
        if (from == u"news") {
            seminar.center().broadcast(method, attack.argument, 1);
        } else if (from == u"answer") {
            seminar.center().setAnswer(method, [=](auto&, auto&) { return attack.argument; });
            LiveServerConnectionManager::center()->calling(method);
        } else {
            seminar.server().application(from).callAll("callGateway", {method, attack.argument});
        }
    }

    static constexpr qint64 longest = 5000;  // ms
    std::unique_ptr<Guest> client;
};

TEST_F(HostileServers, bringNobodyToAStandstill)
{
    constexpr std::size_t tries = 400;
    std::vector<Attack> all = attacks();
    std::cout << tries << " of " << all.size() << " messages\n";
    all.resize(tries);
    for (const Attack& attack : all) {
        if (!client || !client->isAt<LiveScreen>())
            enter();
        std::cout << attack.message->from << ' ' << attack.message->method << ' '
                  << json::write(attack.argument).left(300).toStdString() << std::endl;
        QElapsedTimer timer;
        timer.start();
        send(attack);
        letPass(20);
        EXPECT_LT(timer.elapsed(), longest);
        if (Client::asks())
            client->answer();
    }
}

/// Single messages that ask for too much.
TEST_F(HostileServers, andMembersGetOnlySensibleWorkDone)
{
    const Value style = Value::list({3, 0xFF0000, 100});
    Value scattered = Value::list();
    for (int i = 0; i < 50'000; ++i)
        scattered.append(Value::list({i * 311 % 523, i * 173 % 392}));
    const auto chat = [](const QString& text) {
        return Value::list({Value::record({{"senderName", "Ben"}, {"message", text}, {"publicFlag", true}})});
    };
    const Value poll = Value::record({{"number", 1},
                                      {"isReceive", true},
                                      {"question", "?"},
                                      {"questionLength", 1e9},
                                      {"openedOpinion", Value::list(std::vector<Value>(30'000, 5))}});
    const Value encoder = Value::record(
        {{"uid", "Anna"}, {"pid", "played1"}, {"publishing", true}, {"isFmle", true}, {"fmleLength", 2147483647}});
    const std::pair<QString, Value> greedy[] = {
        {u"addChatMessage"_s, chat(QString(600'000, u'W'))},
        {u"addChatMessage"_s, chat(u"Hello"_s)},
        {u"receiveDrawInit"_s, Value::record({{"data", Value::list({style, Value::list({350, 10})})}})},
        {u"receiveDrawPoint"_s, Value::record({{"data", Value::list({Value::list({351, 100'000})})}})},
        {u"receiveDrawPoint"_s, Value::record({{"data", scattered}})},
        {u"setOpinionaireStatus"_s, poll},
        {u"setPresentationChairman"_s, encoder},
    };
    enter();
    for (const auto& [method, argument] : greedy) {
        QElapsedTimer timer;
        timer.start();
        client->seminar.center().broadcast(method, argument, 1);
        letPass(1000);
        EXPECT_LT(timer.elapsed(), longest) << method.toStdString();
    }
}

TEST_F(HostileServers, knowAllMessages)
{
    const auto isKnown = [](const QString& from, const QString& method) {
        return std::ranges::any_of(
            messages, [&](const Message& message) { return message.from == from && message.method == method; });
    };
    const std::pair<ConnectionType::Id, QString> servers[] = {{ConnectionType::CENTER, u"center"_s},
                                                              {ConnectionType::WHITEBOARD, u"whiteboard"_s},
                                                              {ConnectionType::RELAY, u"relay"_s}};
    for (const auto& [id, name] : servers) {
        for (const auto& message : remoteMessages::callsOf(id))
            EXPECT_TRUE(isKnown(name, message.method)) << message.method.toStdString();
    }
    for (const auto& message : remoteMessages::resultsOf(ConnectionType::CENTER))
        EXPECT_TRUE(isKnown(u"answer"_s, message.method)) << message.method.toStdString();
    for (const QString& method : remoteMessages::broadcasts().keys())
        EXPECT_TRUE(isKnown(u"news"_s, method)) << method.toStdString();
}

}  // namespace
}  // namespace aulivo::testing
