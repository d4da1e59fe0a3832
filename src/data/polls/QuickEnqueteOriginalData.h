/*
 * Collects the single answers to a quick poll, one row for each entry of a record keyed by user
 * name.
 */
#pragma once

#include <vector>

#include "data/wire.h"

namespace aulivo {

/// Who gave which answer to a quick poll.
class QuickEnqueteOriginalData final : public Object {
public:
    // The order of the fields matters: create fills a row by position, and two swapped texts would
    // still compile.
    struct Row {
        QString uid;
        QString answer;
        QString sid;
        QString pid;
        bool isMobile = false;
        QString mobilePlayerVersion;
    };

    // The result is not null even without entries; it then has no rows.
    static std::shared_ptr<QuickEnqueteOriginalData> create(const Value& data)  ///< of {user name: answer}
    {
        auto answers = make<QuickEnqueteOriginalData>();
        for (const auto& [uid, row] : wire::entries(data))
            answers->data.push_back({uid, wire::text(row["ans"]), wire::text(row["sid"]), wire::text(row["pid"]),
                                     row["isMobile"].truth(), wire::text(row["mobilePlayerData"])});
        return answers;
    }

    std::vector<Row> data;
};

}  // namespace aulivo
