/*
 * Checks the result of a network check without any network: how four single ranks become the
 * total, and how settings and texts are put together into the report. The report takes its
 * settings from the singletons CheckerDefine and CheckerCore, so these are filled before the
 * result is asked for its messages and cleared at the end.
 */
#include <gtest/gtest.h>

#include "checker/CheckerCore.h"
#include "checker/CheckerResultData.h"
#include "data/settings/CheckerDefine.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

TEST(CheckerReportTest, ranksTheWhole)
{
    struct Case {
        int rtmp, http, speed, stream, total;
    };
    // A 3 for speed or stream proves that a server was reached and lifts the total, whatever rtmp
    // says: 1, 4, 0, 0 gives 1, but 1, 4, 3, 0 gives 3. A good start without a stream, 4, 4, 4, 0,
    // is held down to 3.
    const Case cases[] = {
        {4, 4, 4, 4, 4}, {4, 4, 4, 3, 3}, {4, 4, 4, 0, 3}, {1, 1, 2, 2, 1},
        {1, 1, 3, 1, 3}, {0, 0, 0, 0, 1}, {1, 4, 0, 0, 1},  // only web traffic gets through
        {1, 4, 3, 0, 3}, {1, 4, 0, 3, 3},                   // one server of several is out of reach
    };
    for (const auto& [rtmp, http, speed, stream, total] : cases) {
        const auto result = make<CheckerResultData>();
        result->rtmpRank = rtmp;
        result->httpRank = http;
        result->downSpeedRank = speed;
        result->streamRank = stream;
        EXPECT_EQ(result->totalRank(), total) << rtmp << http << speed << stream;
    }
}

TEST(CheckerReportTest, isReadableInEveryLanguage)
{
    CheckerDefine::createWithObject(Value::record());
    const auto define = CheckerDefine::getInstance();
    define->amfURL = "https://seminar.test";
    define->playerVersion = "1.23.0";
    // The report prints the settings of the last run. They remain after destroy(), which only ends
    // the measurement.
    CheckerCore::getInstance()->run(256, 2.3, 0.3, 2);
    CheckerCore::getInstance()->destroy();

    const auto result = make<CheckerResultData>();
    result->rtmpSummary = "[SERVER1] --- GOOD\n[CDN1] --- OK";
    result->rtmpDetails = "[SERVER1]\nRTMP:1935 --- 85[msec]\n\n[CDN1]\nRTMP:1935 --- (NG)";
    result->httpSummary = "[HTTP] --- GOOD";
    result->httpDetails = "[HTTP]\nHTTP --- 132[msec]\nHTTPS --- (Timeout)";
    // Speed and stream have no texts here and still take their lines, which makes four blank lines
    // after the summary instead of two.
    EXPECT_EQ(result->detailedFullMessage(),
              uR"(Check Settings
----------------------------------------------
Server URL --- https://seminar.test
Bandwidth --- 256[kbps]
Live Buffer --- 2.3[sec]
Ondemand Buffer --- 0.3[sec]
Check Duration --- 2[min]
Version --- 1.23.0


Summary Results
----------------------------------------------
[SERVER1] --- GOOD
[CDN1] --- OK
[HTTP] --- GOOD




Detailed Results
----------------------------------------------
[SERVER1]
RTMP:1935 --- 85[msec]

[CDN1]
RTMP:1935 --- (NG)

[HTTP]
HTTP --- 132[msec]
HTTPS --- (Timeout)



)"_s);
    // For the screen, the address stands on an indented line of its own. These are the first three
    // lines.
    EXPECT_EQ(result->settingsMessage().section(u'\n', 0, 2),
              u"Server URL --- \n  https://seminar.test\nBandwidth --- 256[kbps]"_s);
    Singletons::clear();
}

}  // namespace
}  // namespace aulivo
