/*
 * Walks a RelayOrder through a table of situations and compares the sequence of relays it offers
 * with a written one. For each row the test builds the settings from JSON fragments, lets
 * connectTo() put a relay into use as the last one that served, and then has linesOf() play a
 * network in which nobody answers. LiveDefine and LiveRelayConfiguration are shared by the whole
 * process, so each row sets them up again before it asks for an order.
 */
#include "net/relay/RelayOrder.h"

#include <gtest/gtest.h>

#include "data/settings/LiveDefine.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "runtime/encoding/Json.h"

namespace aulivo {
namespace {

using Occasion = RelayOrder::Occasion;

// These texts are JSON left open on purpose: the test appends a row's extra settings and then the
// part that closes the object. That is why custom and edges begin with a comma. An entry of type 3
// has no address here; its "cdn" in the expected orders comes from chairmanHostServer, which the
// test adds.
constexpr const char* one = R"({"relayServers": [{"type": 1, "address": "own"}])";
constexpr const char* two = R"({"relayServers": [{"type": 1, "address": "own"}, {"type": 2, "address": "other"}])";
constexpr const char* cdn = R"({"relayServers": [{"type": 3}])";
constexpr const char* cdnOrOther = R"({"relayServers": [{"type": 3}, {"type": 2, "address": "other"}])";
constexpr const char* otherOrCdn = R"({"relayServers": [{"type": 2, "address": "other"}, {"type": 3}])";
constexpr const char* custom = R"(, "customRelayAddressList": ["mine"])";
constexpr const char* edges = R"(, "quazelCdnAddressList": ["a", "b"])";

// One row of the table. Rows are filled by position and unpacked by position in the test, so a new
// field has to go into both in the same place; the defaults let most rows stop after order.
struct Case {
    const char* relays;
    const char* more;
    Occasion occasion;
    const char* order;              ///< while nobody answers; those of a line are tried at the same time
    const char* servedLast = "";    ///< and was lost
    const char* refusing = "none";  ///< it answers, and lets nobody in
};

// Members that aren't named keep their defaults, so shut and openAgain differ from join only in
// former, and sentAwayFromShut from sentAway likewise.
const Occasion join = {.takesAny = true};
const Occasion sentAway = {};
const Occasion sentTo = {.recommendedEdge = "x"};
const Occasion shut = {.takesAny = true, .former = Entrance::Shut};
const Occasion sentAwayFromShut = {.former = Entrance::Shut};
const Occasion openAgain = {.takesAny = true, .former = Entrance::OpenAgain};

const Case cases[] = {
    // Who joins, or is sent away from the relay in use
    {one, "", join, "own"},
    {one, edges, join, "a b, own"},
    {two, edges, join, "a b, other, b, own"},
    {two, custom, join, "mine own, other"},
    {one, custom, join, "own, mine"},
    {cdn, custom, join, "cdn, mine"},
    {cdnOrOther, custom, join, "mine, cdn, other"},
    {otherOrCdn, custom, join, "mine other, cdn"},
    {two, edges, sentAway, "a b, other"},
    {one, custom, sentAway, "own"},
    {two, edges, sentTo, "x, a b, other"},
    {two, edges, sentTo, "x, other", "", "x"},
    {two, custom, sentTo, "mine x, own, other"},

    // Who has lost a custom relay, and doesn't know more
    {one, custom, join, "mine own", "mine"},
    {two, custom, join, "mine own, other", "mine"},
    {cdn, custom, join, "mine, cdn", "mine"},
    {cdnOrOther, custom, join, "mine, cdn, other", "mine"},

    // or is sent away from it
    {one, custom, sentAway, "own", "mine"},
    {cdn, custom, sentAway, "cdn", "mine"},

    // or knows that it has vanished, or is back
    {cdn, custom, sentAwayFromShut, "cdn", "cdn"},
    {cdn, custom, shut, "mine, cdn", "cdn"},
    {cdn, custom, shut, "cdn", "mine"},
    {cdn, custom, openAgain, "mine, cdn", "mine"},
    {cdnOrOther, custom, shut, "mine, other, cdn", "cdn"},
    {cdnOrOther, custom, shut, "cdn, other", "mine"},
    {cdnOrOther, custom, openAgain, "cdn, mine, other", "cdn"},
    {two, "", shut, "own, other", "own"},
    {two, "", openAgain, "own, other", "other"},
};

/// Each line of the order that comes while nobody answers.
QString linesOf(RelayOrder order, const QString& refusing)
{
    QStringList lines;
    while (order.next()) {
        QStringList line;
        // Only the first relay of a line is marked as tried when the order says that its first
        // failure ends the line. The others may then come again: in "a b, other, b, own" b is
        // offered a second time, after other.
        for (const RelayAddress& relay : order.relays()) {
            line += relay.address;
            if (line.size() == 1 || !order.isLeftAtFirstFailure())
                order.setTried(relay);
        }
        // contains() compares whole addresses, and the default "none" equals none of them. A
        // refusal changes what follows: with x refusing, "x, a b, other" becomes "x, other".
        if (line.contains(refusing))
            order.refused();
        lines += line.join(u' ');
    }
    return lines.join(u", "_s);
}

// Makes the relay with this address the one in use, by walking an order of its own until a line
// offers it. With "own, mine" and the address mine, the first line is marked as tried and skipped,
// and the second one matches. If no line has the address, the configuration stays as it was.
void connectTo(const QString& address)
{
    const auto configuration = LiveRelayConfiguration::getInstance();
    for (RelayOrder order({.takesAny = true}); order.next();) {
        const auto& relays = order.relays();
        const auto found = std::ranges::find(relays, address, &RelayAddress::address);
        std::ranges::for_each(relays, [&](const RelayAddress& relay) { order.setTried(relay); });
        if (found == relays.end())
            continue;
        // found points to an entry of the current line, so it is used up before next() moves on.
        configuration->setServing(*found);
        configuration->setCustomRelay(found->isCustom() ? address : QString());
        return;
    }
}

TEST(RelayOrderTest, givesEachRelayItsTurn)
{
    for (const auto& [relays, more, occasion, expected, servedLast, refusing] : cases) {
        SCOPED_TRACE(std::string(relays) + more + " after " + servedLast);
        LiveDefine::createWithObject(json::parse(QString::fromLatin1(relays) + QString::fromLatin1(more) +
                                                 uR"(, "akamaiConfig": {"chairmanHostServer": "cdn"}})"_s));
        LiveRelayConfiguration::reset();
        connectTo(QString::fromLatin1(servedLast));
        const auto configuration = LiveRelayConfiguration::getInstance();
        // Only a row that has lost a relay and knows nothing of its entrance keeps what
        // connectTo() stored. That is how the same settings give "own, mine" to somebody who joins
        // and "mine own" to somebody who has just lost mine.
        if (occasion.former != Entrance::Unknown || *servedLast == '\0') {
            configuration->setUsePrimary(true);
            configuration->setCustomRelay({});
        }
        EXPECT_EQ(linesOf(RelayOrder(occasion), QString::fromLatin1(refusing)), QString::fromLatin1(expected));
    }
}

}  // namespace
}  // namespace aulivo
