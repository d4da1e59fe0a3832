/*
 * Reads an order to switch the presenter's video source from either a list or a record, and writes
 * it back as a list.
 */
#include "data/video/LiveChangePresenterVideoSourceOrderData.h"

#include "data/wire.h"

namespace aulivo {

std::shared_ptr<LiveChangePresenterVideoSourceOrderData> LiveChangePresenterVideoSourceOrderData::create(
    const Value& data)
{
    auto order = make<LiveChangePresenterVideoSourceOrderData>();
    if (data.isList()) {
        order->pid = wire::text(data[0]);
        // The encoder flag and name sit in a nested list: ["p", [true, "Cam"], false].
        order->isFMLE = data[1][0].truth();
        order->fmleModifiedName = wire::text(data[1][1]);
        order->isForced = data[2].truth();
    } else {
        order->pid = wire::text(data["pid"]);
        order->isFMLE = data["isFmle"].truth();
        // Without a modified name, the record's uid serves as the name.
        order->fmleModifiedName = wire::text(data["fmleModifiedName"].truth() ? data["fmleModifiedName"] : data["uid"]);
        order->isForced = data["isForced"].truth();
    }
    return order;
}

Value LiveChangePresenterVideoSourceOrderData::getData() const
{
    // The positions must stay those that create() reads.
    return Value::list({pid, Value::list({isFMLE, fmleModifiedName}), isForced});
}

}  // namespace aulivo
