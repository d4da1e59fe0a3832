/*
 * Fixes the rules by which a Value converts to truth, number and text, wraps to 32 bits, shares
 * its contents and compares, and by which Numbers rounds and parses. Lists and records are handed
 * on by reference until deepCopy, so the sharing test changes one name and looks through another.
 * The other tests compare plain results, chosen at the edges where a simpler rule would differ.
 */
#include "runtime/value/Value.h"

#include <gtest/gtest.h>

#include <cmath>

#include "runtime/object/Error.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

TEST(Value, convertsAsTheServiceDoes)
{
    struct Case {
        Value value;
        bool truth;
        double number;
        QString text;
    };
    const double nan = std::nan("");
    // A string is true as soon as it has a character, so "0" is true although its number is 0.
    // Blanks around a number are ignored, but anything else left over, as in "12px", makes it NaN.
    // In the text of a list, null and undefined leave an empty place, and inner lists are joined
    // with the same commas.
    const Case cases[] = {
        {{}, false, nan, u"undefined"_s},
        {nullptr, false, 0, u"null"_s},
        {true, true, 1, u"true"_s},
        {0, false, 0, u"0"_s},
        {nan, false, nan, u"NaN"_s},
        {-0.5, true, -0.5, u"-0.5"_s},
        {1e21, true, 1e21, u"1e+21"_s},
        {123456789012.0, true, 123456789012.0, u"123456789012"_s},
        {1.5e-7, true, 1.5e-7, u"1.5e-7"_s},
        {0.000001, true, 0.000001, u"0.000001"_s},
        {"", false, 0, u""_s},
        {"0", true, 0, u"0"_s},
        {" 0x1F ", true, 31, u" 0x1F "_s},
        {"-1.5e2", true, -150, u"-1.5e2"_s},
        {"+7", true, 7, u"+7"_s},
        {"+-7", true, nan, u"+-7"_s},
        {"-", true, nan, u"-"_s},
        {"+", true, nan, u"+"_s},
        {"inf", true, nan, u"inf"_s},
        {"12px", true, nan, u"12px"_s},
        {Value::list(), true, nan, u""_s},
        {Value::list({1, nullptr, "a", Value(), Value::list({2, 3})}), true, nan, u"1,,a,,2,3"_s},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text.toStdString());
        EXPECT_EQ(c.value.truth(), c.truth);
        EXPECT_EQ(c.value.toText(), c.text);
        // NaN is not equal even to itself, so it needs its own check.
        if (std::isnan(c.number))
            EXPECT_TRUE(std::isnan(c.value.toNumber()));
        else
            EXPECT_EQ(c.value.toNumber(), c.number);
    }
}

TEST(Value, wrapsIntegers)
{
    // The fraction is cut off first, then 2^32 + 1 wraps to 1. Likewise 2^31 becomes the lowest
    // int, and infinity becomes 0.
    EXPECT_EQ(Value(4294967297.9).toInt32(), 1);
    EXPECT_EQ(Value(-1).toUInt32(), 4294967295U);
    EXPECT_EQ(Value(2147483648.0).toInt32(), std::numeric_limits<int>::min());
    EXPECT_EQ(Value(INFINITY).toInt32(), 0);
}

TEST(Value, sharesListsAndRecordsUntilCopied)
{
    Value record = Value::record({{"b", 1}, {"a", Value::list({1})}});
    Value same = record;
    // Copied before the changes below, so its list keeps one item while record sees both changes
    // made through same.
    const Value copy = record.deepCopy();
    same.set("c", nullptr);
    same["a"].append(2);

    EXPECT_TRUE(record.has("c"));
    EXPECT_FALSE(record.has("d"));
    EXPECT_EQ(record["a"].size(), 2);
    EXPECT_EQ(copy["a"].size(), 1);
    EXPECT_TRUE(record == same);
    EXPECT_FALSE(record == copy);
    // Entries keep the order in which they were added, not that of the alphabet.
    EXPECT_EQ(record.entries()[0].first, u"b"_s);
    EXPECT_THROW(Value(1).set("a", 1), Error);
}

TEST(Value, findsAndRemovesKeysInLargeRecords)
{
    Value record = Value::record();
    for (int i = 0; i < 100; ++i)
        record.set(QString::number(i), i);
    record.remove("50");
    record.set("99", "last");

    EXPECT_FALSE(record.has("50"));
    // Keys after the removed one must still lead to their own values. Setting "99" again replaces
    // its value, so 99 entries remain.
    EXPECT_EQ(record["51"].toInt32(), 51);
    EXPECT_EQ(record["99"].toText(), u"last"_s);
    EXPECT_EQ(record.size(), 99);
}

TEST(Value, comparesLoosely)
{
    EXPECT_TRUE(Value(1).looselyEquals("1"));
    EXPECT_TRUE(Value(true).looselyEquals("1"));
    EXPECT_TRUE(Value().looselyEquals(nullptr));
    // Null equals undefined but not 0, although its number is 0.
    EXPECT_FALSE(Value(0).looselyEquals(nullptr));
    EXPECT_FALSE(Value("a").looselyEquals(0));
}

TEST(Numbers, roundsHalvesUp)
{
    EXPECT_EQ(numbers::round(2.5), 3);
    EXPECT_EQ(numbers::round(-2.5), -2);
    // Adding 0.5 to this number gives exactly 1 in a double, so rounding down after the addition
    // would wrongly return 1.
    EXPECT_EQ(numbers::round(0.49999999999999994), 0);
    EXPECT_EQ(numbers::toFixed(2.5, 0), u"3"_s);
    EXPECT_EQ(numbers::toFixed(0.5, 0), u"1"_s);
    EXPECT_EQ(numbers::toFixed(0.125, 2), u"0.13"_s);
    // The nearest double to 1.005 lies slightly below it and rounds down, whereas 0.125 is exact
    // and therefore a true half.
    EXPECT_EQ(numbers::toFixed(1.005, 2), u"1.00"_s);
    EXPECT_EQ(numbers::leadingInteger(u" -12px"), -12);
    // Without any leading digits there is no value at all, rather than 0.
    EXPECT_EQ(numbers::leadingInteger(u"px"), std::nullopt);
}

}  // namespace
}  // namespace aulivo
