/*
 * Fixes the exact results of small helpers for lists and logs: XArray's editing and walking, the
 * text of LTSVBuilder and Dumper, the masking of secrets, and the switch of DebugTrace. The tests
 * share no fixture.
 */
#include <gtest/gtest.h>

#include "core/DebugTrace.h"
#include "core/DebugTraceEvent.h"
#include "core/Dumper.h"
#include "core/LTSVBuilder.h"
#include "core/Secrets.h"
#include "core/XArray.h"

namespace aulivo {
namespace {

TEST(XArray, removesAndMoves)
{
    auto array = XArray<QString>::toXArray({"a", "b", "a"});
    // Only the first match goes: "a", "b", "a" becomes "b", "a", so "a" is then at index 1.
    // next(0) swaps the two, and index 1 has no next neighbour to swap with.
    EXPECT_EQ(array.deleteElementByData("a"), u"a"_s);
    EXPECT_EQ(array.deleteElementByData("x"), std::nullopt);
    EXPECT_EQ(array.getNumber("a"), 1);
    array.next(0);
    EXPECT_EQ(array[0], u"a"_s);
    try {
        array.next(1);
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.message(), u"next( 1 ) - 引数はインデックスの範囲外です。"_s);
    }
    EXPECT_THROW(array.prev(0), Error);
    EXPECT_THROW(array.swap(0, 2), Error);
}

TEST(XArray, isWalkedInItsPresentState)
{
    auto array = XArray<int>::toXArray({1, 2});
    int sum = 0;
    for (auto iterator = array.iterator(); iterator.hasNext();) {
        const int number = iterator.next();
        // The walk also reaches what is pushed on the way: 1 + 2 + 10 = 13, where a walk over a
        // copy would give 3.
        if (number == 2)
            array.push(10);
        sum += number;
    }
    EXPECT_EQ(sum, 13);
}

TEST(LTSVBuilder, joinsPairsWithTabs)
{
    LTSVBuilder line;
    EXPECT_EQ(line.buildLine(), u""_s);
    line.add("TIME", "now");
    line.add("R", 1);
    line.add("EDGE", {});
    EXPECT_EQ(line.buildLine(), u"TIME:now\tR:1\tEDGE:null"_s);
}

TEST(Dumper, indentsNestedValues)
{
    const Value data = Value::record({{"a", 1}, {"b", Value::record()}, {"c", Value::list({1, "2"})}});
    // Strings among the values are quoted, keys are not, and an empty record stays on one line.
    EXPECT_EQ(Dumper::dump(data), u"{\n\ta : 1,\n\tb : {},\n\tc : [\n\t\t1,\n\t\t\"2\"\n\t]\n};\n"_s);
    EXPECT_EQ(Dumper::dump(Value::list()), u"[];\n"_s);
}

TEST(Secrets, areMaskedAtAnyDepthInACopy)
{
    const Value settings =
        Value::record({{"password", "p"}, {"list", Value::list({Value::record({{"userHash", "h"}, {"name", "n"}})})}});
    const Value masked = maskSecrets(settings);
    EXPECT_EQ(masked["password"].toText(), u"***"_s);
    EXPECT_EQ(masked["list"][0]["userHash"].toText(), u"***"_s);
    EXPECT_EQ(masked["list"][0]["name"].toText(), u"n"_s);
    // The original keeps its value even deep inside, so the nested records are copied too.
    EXPECT_EQ(settings["list"][0]["userHash"].toText(), u"h"_s);
}

TEST(DebugTrace, reachesListenersOnlyWhileEnabled)
{
    QString lines;
    DebugTrace::getInstance()->addEventListener(
        DebugTraceEvent::SEND_LOG, [&](const DebugTraceEvent& event) { lines += event.value().toText() + u'\n'; });
    // What is sent while the trace is off is dropped, not kept for later.
    DebugTrace::sendLog("silent");
    DebugTrace::setEnabled(true);
    DebugTrace::sendLog("[Test] heard", {1, nullptr});
    EXPECT_EQ(lines, u"[Test] heard,1,\n"_s);
}

}  // namespace
}  // namespace aulivo
