#pragma once

#include <vector>

#include "runtime/value/Value.h"

namespace aulivo {

/// Who waits to speak, in that order.
class LiveAudienceRemarkRequestListData final : public Object {
public:
    static std::shared_ptr<LiveAudienceRemarkRequestListData> create(const Value& list)
    {
        auto waiting = make<LiveAudienceRemarkRequestListData>();
        waiting->data.assign(list.items().begin(), list.items().end());
        return waiting;
    }

    std::vector<Value> data;  ///< {pid, uid, sid, …}, as the server sent them
};

}  // namespace aulivo
