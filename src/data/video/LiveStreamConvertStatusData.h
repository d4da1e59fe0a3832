#pragma once

#include "data/users/RemoteUserStatusData.h"

namespace aulivo {

/// The stream of the next presenter is being converted, or is ready.
class LiveStreamConvertStatusData final : public Object {
public:
    static std::shared_ptr<LiveStreamConvertStatusData> create(const Value& list)  ///< of [user status, forced]
    {
        if (list.items().empty())
            return nullptr;
        auto status = make<LiveStreamConvertStatusData>();
        status->presenterData = RemoteUserStatusData::create(list[0]);
        status->isForced = list[1].truth();
        return status;
    }

    std::shared_ptr<RemoteUserStatusData> presenterData;
    bool isForced = false;
};

}  // namespace aulivo
