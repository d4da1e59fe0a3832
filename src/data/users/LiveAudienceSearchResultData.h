#pragma once

#include "data/ArrayCollection.h"

namespace aulivo {

/// Members of the audience whose name was searched for.
class LiveAudienceSearchResultData final : public Object {
public:
    static std::shared_ptr<LiveAudienceSearchResultData> create(const Value& data)  ///< of [word, rows]
    {
        auto found = make<LiveAudienceSearchResultData>();
        if (data[0].isText())
            found->searchWord = data[0].toText();
        for (const Value& row : data[1].items())
            found->result.addItem(Value::record({{u"uid"_s, row[0]},
                                                 {u"pid"_s, row[1]},
                                                 {u"sid"_s, row[2]},
                                                 {u"mobile"_s, row[3]},
                                                 {u"playerVersion"_s, row[4]}}));
        return found;
    }

    QString searchWord;      ///< empty: everybody was asked for
    ArrayCollection result;  ///< {uid, pid, sid, mobile, playerVersion}
};

}  // namespace aulivo
