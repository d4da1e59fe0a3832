/*
 * Turns the ranks and texts of a network check into the lines of its report, and weighs the four
 * ranks into a total. Small helpers build single lines from a prefix, a separator and a label;
 * larger ones join the texts of a result with the settings. The result supplies only what the
 * tests found: the wishes come from the CheckerCore singleton, the address and version from
 * CheckerDefine. A report therefore has to be built before another run replaces those.
 */
#include "checker/CheckerUtil.h"

#include "checker/CheckerCore.h"
#include "checker/CheckerResultData.h"
#include "data/settings/CheckerDefine.h"
#include "runtime/value/Numbers.h"

namespace aulivo::CheckerUtil {
namespace {

// Indexed by rank, so the order has to follow the RANK_ constants, from 0 for NO TEST to 4 for
// GOOD.
const QStringList RANK_LABELS = {"NO TEST", "NG", "WARNING", "OK", "GOOD"};
const QString SEPARATOR = QStringLiteral(" --- ");
const QString SEPARATOR_WIDE(46, u'-');

const QString LABEL_SETTINGS_URL = QStringLiteral("Server URL");
const QString LABEL_SETTINGS_BANDWIDTH = QStringLiteral("Bandwidth");
const QString LABEL_SETTINGS_LIVE_BUFFER = QStringLiteral("Live Buffer");
const QString LABEL_SETTINGS_ONDEMAND_BUFFER = QStringLiteral("Ondemand Buffer");
const QString LABEL_SETTINGS_DURATION = QStringLiteral("Check Duration");
const QString LABEL_SETTINGS_VERSION = QStringLiteral("Version");

/// All but the server, whose address may be long.
QStringList settingsLines()
{
    const auto core = CheckerCore::getInstance();
    const auto seconds = [](double value) { return numbers::toFixed(value, 1) + SEC_STRING; };
    // The duration is stored in minutes but read in milliseconds, so it is divided back: 5 is read
    // as 300'000 and printed as 5.
    return {
        LABEL_SETTINGS_BANDWIDTH + SEPARATOR + QString::number(core->checkBandwidth()) + KBPS_STRING,
        LABEL_SETTINGS_LIVE_BUFFER + SEPARATOR + seconds(core->checkLiveBuffer()),
        LABEL_SETTINGS_ONDEMAND_BUFFER + SEPARATOR + seconds(core->checkOndemandBuffer()),
        LABEL_SETTINGS_DURATION + SEPARATOR + QString::number(core->checkMsecDuration() / 60'000) + MIN_STRING,
        LABEL_SETTINGS_VERSION + SEPARATOR + CheckerDefine::getInstance()->playerVersion,
    };
}

}  // namespace

QString getVpcServerPrifix(const QString& id)
{
    // The id 2 gives [SERVER2].
    return u"[SERVER"_s + id + u']';
}

QString getCdnServerPrifix(const QString& id)
{
    return u"[CDN"_s + id + u']';
}

QString getSummaryStrFromRank(const QString& prefix, int rank)
{
    // [HTTP] and rank 3 give "[HTTP] --- OK". For a rank outside the list value() yields an empty
    // label, where an index would be out of range.
    return prefix + SEPARATOR + RANK_LABELS.value(rank);
}

QString getDetailedStrFromPrefix(const QString& prefix, const QStringList& details)
{
    return prefix + u'\n' + details.join(u'\n');
}

QString getNgCauseStrFromCausePrefix(const QString& cause)
{
    const QString& label = RANK_LABELS[RANK_NG];
    // The cause (Timeout) gives "NG --- (Timeout)", an empty one just "NG".
    return cause.isEmpty() ? label : getDetailedLabelWithCause(label, cause);
}

QString getDetailedLabelWithCause(const QString& description, const QString& cause)
{
    return description + SEPARATOR + cause;
}

QString getDetailedMessageFromResultData(const CheckerResultData& result)
{
    const QString server = LABEL_SETTINGS_URL + SEPARATOR + CheckerDefine::getInstance()->amfURL;
    const auto section = [](const QString& title, const QString& text) {
        return QStringList{title, SEPARATOR_WIDE, text}.join(u'\n');
    };
    // A test that was not run keeps its place with an empty text, so the blank lines around it
    // remain.
    const QStringList details = {result.rtmpDetails, result.httpDetails, result.downSpeedDetails, result.streamDetails};
    return QStringList{section(TITLE_SETTINGS, (QStringList(server) + settingsLines()).join(u'\n')),
                       section(TITLE_SUMMARY_RESULT, getDetailedSummaryResultFromResultData(result)),
                       section(TITLE_DETAILED_RESULT, details.join(u"\n\n"_s))}
        .join(u"\n\n\n"_s);
}

QString getDetailedSettingsFromResultData(const CheckerResultData& /*result*/)
{
    // The address gets a line of its own here, indented by two spaces, while the full message
    // keeps it beside its label.
    const QStringList server = {LABEL_SETTINGS_URL + SEPARATOR, u"  "_s + CheckerDefine::getInstance()->amfURL};
    return (server + settingsLines()).join(u'\n');
}

QString getDetailedSummaryResultFromResultData(const CheckerResultData& result)
{
    return QStringList{result.rtmpSummary, result.httpSummary, result.downSpeedSummary, result.streamSummary}.join(
        u'\n');
}

int getTotalRankFromResultData(const CheckerResultData& result)
{
    // The lowest rank is GOOD only if all four are. A test left out counts as 0 and rules it out.
    if (std::min({result.rtmpRank, result.httpRank, result.downSpeedRank, result.streamRank}) == RANK_GOOD)
        return RANK_GOOD;
    const bool nothingStreams = result.downSpeedRank == RANK_NO_TEST && result.streamRank == RANK_NO_TEST;
    // With <= a test left out counts as poor too.
    const bool allIsPoor =
        result.httpRank <= RANK_NG && result.downSpeedRank <= RANK_WARNING && result.streamRank <= RANK_WARNING;
    // NG takes a first test that failed or was not run, and nothing to make up for it. The ranks
    // 1, 4, 0, 0 give NG because nothing streams, and 1, 1, 2, 2 because all is poor; 1, 1, 2, 3
    // give OK.
    return result.rtmpRank <= RANK_NG && (nothingStreams || allIsPoor) ? RANK_NG : RANK_OK;
}

}  // namespace aulivo::CheckerUtil
