/*
 * Holds the helpers for text, versions, times and dates to exact results, chiefly at their edges:
 * broken surrogate pairs, missing parts, unreadable input and empty periods. Most tests are plain
 * calls or tables; only the one for TimeAdjuster depends on the clock, which it sets and moves
 * itself.
 */
#include <gtest/gtest.h>

#include "core/DateUtils.h"
#include "core/Period.h"
#include "core/SeminarCoreUtils.h"
#include "core/StringUtil.h"
#include "core/StringUtils.h"
#include "core/TimeAdjuster.h"
#include "core/TimeUtils.h"
#include "core/Utils.h"
#include "runtime/time/Clock.h"
#include "support/PlayedTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

// One character, but two QChars: emoji[0] is the high half of the pair and emoji[1] the low one.
const QString emoji = u"\U0001F600"_s;

TEST(StringUtils, countsBytesAsTheServersDo)
{
    // Kanji count 2, half-width kana 1, and each half of a surrogate pair 2, which makes 4 for the
    // emoji.
    const std::pair<QString, unsigned> cases[] = {
        {u"ab"_s, 2}, {u"漢字"_s, 4}, {u"ｱ"_s, 1}, {emoji, 4}, {QString(QChar(127)), 2}, {QString(), 0},
    };
    for (const auto& [text, bytes] : cases)
        EXPECT_EQ(StringUtils::getBytesTotal(text), bytes) << text.toStdString();
}

TEST(StringUtils, findsOnlyWholeSurrogatePairs)
{
    EXPECT_TRUE(StringUtils::hasSurrogatePair(u"a"_s + emoji));
    EXPECT_FALSE(StringUtils::hasSurrogatePair(u"a"_s + emoji[0]));
    EXPECT_FALSE(StringUtils::hasSurrogatePair(QString(emoji[1]) + emoji[0]));
}

TEST(StringUtils, cleansAndFormats)
{
    EXPECT_EQ(StringUtils::removeControlCharacter(u"a\tb\nc\x7f"_s), u"abc"_s);
    EXPECT_EQ(StringUtils::removeControlCharacterAllowReturn(u"a\tb\nc"_s), u"ab\nc"_s);
    // 1536 / 1024 = 1.5. Below 1024 the unit is B, except that zero is written in KB.
    EXPECT_EQ(StringUtils::formatBytes(1536), u"1.5KB"_s);
    EXPECT_EQ(StringUtils::formatBytes(512), u"512B"_s);
    EXPECT_EQ(StringUtils::formatBytes(0), u"0KB"_s);
    EXPECT_EQ(StringUtils::htmlDecode(StringUtils::htmlEncode(u"a<b> & c"_s)), u"a<b> & c"_s);
    EXPECT_EQ(StringUtils::htmlDecode(u"a < b"_s), u"a < b"_s);
}

TEST(StringUtil, fillsTemplates)
{
    EXPECT_EQ(StringUtil::substitute("{0}-{1}-{0}", {"x", 2}), u"x-2-x"_s);
    // A single list is spread over the placeholders; {2} finds no value and stays as it is.
    EXPECT_EQ(StringUtil::substitute("{0}{1}{2}", {Value::list({"x", "y"})}), u"xy{2}"_s);
    EXPECT_EQ(StringUtil::trim(u" \t\f"_s), u""_s);
    EXPECT_EQ(StringUtil::trimArrayElements(u" a , b"_s, ","), u"a,b"_s);
}

TEST(SeminarCoreUtils, comparesVersions)
{
    // Parts are compared as numbers, so 10 is above 9, and only as far as both versions have them.
    // A part that is no number decides nothing, so 0 doesn't mean that the texts are equal.
    const std::tuple<const char*, const char*, int> cases[] = {
        {"1.10.0", "1.9.9", 1}, {"1.2", "1.2.1", 0}, {"1.2.5", "1.2", 0},
        {"1.a", "1.2", 0},      {"2.0", "10.0", -1}, {"1.", "1.0", 0},
    };
    for (const auto& [one, other, expected] : cases)
        EXPECT_EQ(SeminarCoreUtils::compareVersion(one, other), expected) << one << " " << other;
}

TEST(TimeUtils, writesAndReadsTimes)
{
    EXPECT_EQ(Utils::convertSecNumberToTimeString(3725), u"01:02:05"_s);
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds; without hours the minutes run on to 62.
    EXPECT_EQ(Utils::convertSecNumberToTimeString(3725, true), u"62:05"_s);
    EXPECT_EQ(Utils::getTimeFromMilliSecond(90061000), u"25:01:01"_s);
    // The fraction is cut, not rounded: 456 ms become .45.
    EXPECT_EQ(TimeUtils::getTimeFromMilliSecond(3723456, 2), u"01:02:03.45"_s);
    EXPECT_EQ(TimeUtils::getTimeFromMilliSecond(-5), u"00:00:00"_s);
    EXPECT_EQ(TimeUtils::getMilliSecondFromTime("00:00:01.5"), 1500);
    // Digits after the point are a decimal fraction: .05 is 50 ms, and 62 seconds more make 62050.
    // Text without hours gives 0, just like a real zero.
    EXPECT_EQ(TimeUtils::getMilliSecondFromTime("00:01:02.05"), 62050);
    EXPECT_EQ(TimeUtils::getMilliSecondFromTime("01:02"), 0);
    EXPECT_EQ(TimeUtils::formatTimeString("1:2:3.4", 3), u"01:02:03.400"_s);
    EXPECT_TRUE(TimeUtils::isValidFormat("1:02:59.123"));
    EXPECT_FALSE(TimeUtils::isValidFormat("1:02:60"));
    EXPECT_FALSE(TimeUtils::isValidFormat("1:02:03.1"));
}

TEST(DateUtils, readsAndWritesDates)
{
    const QString text = u"at 2020-04-01T09:05:00+09:00"_s;
    EXPECT_EQ(DateUtils::formatFromISO8601String(text, "{0}.{1}.{2} {3}:{4}"), u"2020.04.01 09:05"_s);
    EXPECT_EQ(DateUtils::formatFromISO8601String(text, " (GMT{6}{7}:{8})"), u" (GMT+09:00)"_s);
    // Without a date in it, the whole text takes the place of {0}.
    EXPECT_EQ(DateUtils::formatFromISO8601String("soon", "from {0}"), u"from soon"_s);
    EXPECT_EQ(DateUtils::getUnixTimeFromISO8601String("1970-01-01T09:00:00+09:00")->epochMs, 0);
    // Midnight at an offset of -1:30 is 01:30 in UTC, which is 5400 seconds.
    EXPECT_EQ(DateUtils::getUnixTimeFromISO8601String("1970-1-1T0:0:0-1:30")->epochMs, 5400000);
    EXPECT_EQ(DateUtils::getUnixTimeFromISO8601String("today"), std::nullopt);
    EXPECT_EQ(DateUtils::getISO8601StringFromDate({1583395626000}), u"2020-3-5T8:7:6Z"_s);
}

TEST(TimeAdjuster, followsTheServerWhateverTheDeviceSays)
{
    testing::PlayedTime::current()->setWallClock(1'000'000);
    EXPECT_EQ(TimeAdjuster::currentTime().epochMs, clock::epochMs());
    // Until now the device's clock counts; from here on the time is the server's 5000 plus the
    // 2000 ms that pass.
    TimeAdjuster::setStandardTime(Date{5000});
    letPass(2000);
    EXPECT_EQ(TimeAdjuster::currentTime().epochMs, 7000);
}

TEST(Period, spansItsDates)
{
    // Missing dates are skipped and the order doesn't matter: the period runs from 1 to 5.
    const Period period({Date{5}, std::nullopt, Date{1}, Date{3}});
    EXPECT_EQ(period.from()->epochMs, 1);
    EXPECT_EQ(period.expandByDate(Date{9}).to()->epochMs, 9);
    EXPECT_EQ(Period().from(), std::nullopt);
    // An empty period takes over the other's span. It ends at 5 and not at 9, since expandByDate
    // left period itself unchanged.
    EXPECT_EQ(Period().expandByPeriod(period).to()->epochMs, 5);
}

}  // namespace
}  // namespace aulivo
