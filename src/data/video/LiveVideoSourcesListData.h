#pragma once

#include <vector>

#include "data/wire.h"

namespace aulivo {

/// Where the presenter's picture can come from.
class LiveVideoSourcesListData final : public Object {
public:
    struct Source {
        QString uid;  ///< the shown name
        QString pid;  ///< of a host, or the key of an external encoder
        QString sid;
        bool isFmle = false;  ///< it is an encoder
        int fmleLength = 0;   ///< its bitrate variants

        friend bool operator==(const Source&, const Source&) = default;
    };

    static std::shared_ptr<LiveVideoSourcesListData> create(const Value& list)  ///< of equal ones the last counts
    {
        auto sources = make<LiveVideoSourcesListData>();
        for (const Value& item : list.items()) {
            const Source source = {wire::text(item["uid"]), wire::text(item["pid"]), wire::text(item["sid"]),
                                   item["isFmle"].truth(), item["fmleLength"].toInt32()};
            std::erase(sources->data, source);
            sources->data.push_back(source);
        }
        return sources;
    }

    std::vector<Source> data;
};

}  // namespace aulivo
