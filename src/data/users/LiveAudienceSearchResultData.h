#pragma once

#include "data/users/AudienceMember.h"

namespace aulivo {

/// Members of the audience whose name was searched for.
class LiveAudienceSearchResultData final : public Object {
public:
    using List = std::vector<AudienceMember>;

    static std::shared_ptr<LiveAudienceSearchResultData> create(const Value& data)  ///< of [word, rows]
    {
        auto found = make<LiveAudienceSearchResultData>();
        if (data[0].isText())
            found->searchWord = data[0].toText();
        for (const Value& row : data[1].items())
            found->result.push_back(AudienceMember::create(row));
        return found;
    }

    QString searchWord;  ///< empty: everybody was asked for
    List result;
};

}  // namespace aulivo
