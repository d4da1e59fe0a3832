#pragma once

#include "checker/CheckerUtil.h"
#include "runtime/object/Object.h"

namespace aulivo {

/// What a check has found out. A test that was not run leaves its rank 0 and its texts empty.
class CheckerResultData final : public Object {
public:
    int rtmpRank = CheckerUtil::RANK_NO_TEST;
    QString rtmpSummary;
    QString rtmpDetails;
    int httpRank = CheckerUtil::RANK_NO_TEST;
    QString httpSummary;
    QString httpDetails;
    int downSpeedRank = CheckerUtil::RANK_NO_TEST;
    QString downSpeedSummary;
    QString downSpeedDetails;
    int streamRank = CheckerUtil::RANK_NO_TEST;
    QString streamSummary;
    QString streamDetails;

    [[nodiscard]] QString detailedFullMessage() const { return CheckerUtil::getDetailedMessageFromResultData(*this); }
    [[nodiscard]] int totalRank() const { return CheckerUtil::getTotalRankFromResultData(*this); }
    // Parts of the message, which nobody shows alone yet
    [[nodiscard]] QString settingsMessage() const { return CheckerUtil::getDetailedSettingsFromResultData(*this); }
    [[nodiscard]] QString summaryMessage() const { return CheckerUtil::getDetailedSummaryResultFromResultData(*this); }
};

}  // namespace aulivo
