/*
 * Holds what is stored of one recording, adding its length and its history flag to the fields
 * taken from LocalContentData.
 */
#pragma once

#include "app/localData/LocalContentData.h"

namespace aulivo::localData {

/// A recording that was opened.
class OndemandData final : public LocalContentData {
public:
    // Any flag other than 0 becomes 1, so 5 is kept as 1 and matches the statements that compare
    // with 1.
    OndemandData(const QString& title, const QString& description, const QString& publicKey, const QString& amfUrl,
                 int totalDurationSecond, std::optional<Date> lastPlayDate = {}, int isHistory = 1)
        : LocalContentData(title, description, publicKey, amfUrl, lastPlayDate),
          totalDurationSecond(totalDurationSecond),
          isHistory(isHistory != 0 ? 1 : 0)
    {
    }

    int totalDurationSecond;
    int isHistory;  ///< 1: listed in the history
};

}  // namespace aulivo::localData
