#pragma once

#include "data/wire.h"

namespace aulivo {

/// Switches a mode of one participant; the call that carries it says which.
class LiveChangeUserStatusOrderData final : public Object {
public:
    explicit LiveChangeUserStatusOrderData(QString targetPid = {}, bool newMode = false)
        : pid(std::move(targetPid)), mode(newMode)
    {
    }
    static std::shared_ptr<LiveChangeUserStatusOrderData> create(const Value& data)  ///< none for nothing
    {
        return data.isNothing() ? nullptr
                                : make<LiveChangeUserStatusOrderData>(wire::text(data["pid"]), data["mode"].truth());
    }

    [[nodiscard]] Value toValue() const { return Value::record({{u"pid"_s, pid}, {u"mode"_s, mode}}); }

    QString pid;
    bool mode;
};

}  // namespace aulivo
