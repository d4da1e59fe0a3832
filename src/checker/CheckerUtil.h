/*
 * Gives the network check its scale of ranks, its fixed words, and the functions that make text
 * and a total rank of them. Prefixes, units and causes are the pieces for the lines of single
 * tests; the functions for the whole check join the finished texts of a CheckerResultData. The
 * ranks are compared by size and also used as an index into the labels, so both their values and
 * their order matter.
 */
#pragma once

#include <QStringList>

namespace aulivo {
// Only declared, because CheckerResultData.h includes this header for its default ranks and its
// calls; including it here would be circular.
class CheckerResultData;
}

/// The ranks of the network check, and the words and lines of its report. They are the same in every language, so that
/// the service's support can read each report.
namespace aulivo::CheckerUtil {

// The higher the better
inline constexpr int RANK_NO_TEST = 0;
// The lowest rank of a test that was run. A comparison with <= RANK_NG takes in RANK_NO_TEST as
// well.
inline constexpr int RANK_NG = 1;
inline constexpr int RANK_WARNING = 2;
inline constexpr int RANK_OK = 3;
// A rank above this would need its own label in RANK_LABELS, and getTotalRankFromResultData()
// compares with GOOD for equality.
inline constexpr int RANK_GOOD = 4;

inline const QString HTTP_PREFIX = QStringLiteral("[HTTP]");
inline const QString SPEED_PREFIX = QStringLiteral("[SPEED]");
inline const QString STABILITY_PREFIX = QStringLiteral("[STABILITY]");
// The id goes inside the brackets, so that several servers can be told apart.
[[nodiscard]] QString getVpcServerPrifix(const QString& id);
[[nodiscard]] QString getCdnServerPrifix(const QString& id);

// The settings lines put a unit right behind its number, as in 300[kbps].
inline const QString MSEC_STRING = QStringLiteral("[msec]");
inline const QString SEC_STRING = QStringLiteral("[sec]");
inline const QString MIN_STRING = QStringLiteral("[min]");
inline const QString KBPS_STRING = QStringLiteral("[kbps]");
inline const QString MBPS_STRING = QStringLiteral("[Mbps]");

// The causes bring their own brackets, so getDetailedLabelWithCause() adds none.
inline const QString CAUSE_TIMEOUT = QStringLiteral("(Timeout)");
inline const QString CAUSE_CONNECT_FAILED = QStringLiteral("(Connect Failed)");
inline const QString CAUSE_RECEIVE_FAILED = QStringLiteral("(Receive Failed)");
inline const QString CAUSE_NON_DISCLOSURE = QStringLiteral("(non-disclosure)");  ///< in place of a time
inline const QString CAUSE_DISCONNECT = QStringLiteral("(Disconnect)");
inline const QString CAUSE_NG = QStringLiteral("(NG)");
inline const QString CAUSE_WARNING = QStringLiteral("(Warning)");
inline const QString CAUSE_DEACTIVE = QStringLiteral("(Deactive)");

inline const QString STABILITY_CHECK_CAUSE_PREFIX = QStringLiteral("Cause");
inline const QString STABILITY_CHECK_DURATION_PREFIX = QStringLiteral("Duration");
inline const QString STABILITY_CHECK_REFRESH_PREFIX = QStringLiteral("Refresh");
inline const QString STABILITY_TIMEOUT_PREFIX = QStringLiteral("Play Timeout");
inline const QString STABILITY_LIVE_SHORT_DELAY_PREFIX = QStringLiteral("Live Delay1");
inline const QString STABILITY_LIVE_DELAY_PREFIX = QStringLiteral("Live Delay2");
inline const QString STABILITY_ONDEMAND_SHORT_DELAY_PREFIX = QStringLiteral("Ondemand Delay1");
inline const QString STABILITY_ONDEMAND_DELAY_PREFIX = QStringLiteral("Ondemand Delay2");

// These head the three sections of the full message, in this order.
inline const QString TITLE_SETTINGS = QStringLiteral("Check Settings");
inline const QString TITLE_SUMMARY_RESULT = QStringLiteral("Summary Results");
inline const QString TITLE_DETAILED_RESULT = QStringLiteral("Detailed Results");

// What each test says
[[nodiscard]] QString getSummaryStrFromRank(const QString& prefix, int rank);
// The prefix gets a line of its own and each detail another. Without details the text ends with
// the line break.
[[nodiscard]] QString getDetailedStrFromPrefix(const QString& prefix, const QStringList& details);
[[nodiscard]] QString getNgCauseStrFromCausePrefix(const QString& cause = {});
[[nodiscard]] QString getDetailedLabelWithCause(const QString& description, const QString& cause);

// What the whole check says
[[nodiscard]] QString getDetailedMessageFromResultData(const CheckerResultData& result);
// Doesn't read the result: the lines come from CheckerCore and CheckerDefine as they stand at the
// call.
[[nodiscard]] QString getDetailedSettingsFromResultData(const CheckerResultData& result);
// One line for each test, in the order RTMP, HTTP, download speed, streaming. A test left out
// leaves its line empty.
[[nodiscard]] QString getDetailedSummaryResultFromResultData(const CheckerResultData& result);
[[nodiscard]] int getTotalRankFromResultData(const CheckerResultData& result);  ///< GOOD, OK or NG

}  // namespace aulivo::CheckerUtil
