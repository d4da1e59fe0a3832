#pragma once

#include "data/video/LiveChangePresenterVideoSourceOrderData.h"
#include "data/wire.h"

namespace aulivo {

/// A host asks to become the presenter.
class LiveRequestChangePresenterVideoSourceData final : public Object {
public:
    /// Of [user name, pid, [is an encoder, …]]; none for an empty list.
    static std::shared_ptr<LiveRequestChangePresenterVideoSourceData> create(const Value& list)
    {
        if (list.items().empty())
            return nullptr;
        auto request = make<LiveRequestChangePresenterVideoSourceData>();
        request->targetUid = wire::text(list[0]);
        request->order->pid = wire::text(list[1]);
        request->order->isFMLE = list[2][0].truth();
        return request;
    }

    QString targetUid;
    std::shared_ptr<LiveChangePresenterVideoSourceOrderData> order = make<LiveChangePresenterVideoSourceOrderData>();
};

}  // namespace aulivo
