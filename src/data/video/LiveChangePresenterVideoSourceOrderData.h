#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Where the presenter's picture shall come from.
class LiveChangePresenterVideoSourceOrderData final : public Object {
public:
    /// Of [pid, [is an encoder, its name], forced], or of a record.
    static std::shared_ptr<LiveChangePresenterVideoSourceOrderData> create(const Value& data);
    [[nodiscard]] Value getData() const;  ///< as that list

    QString pid;          ///< of a host, or the key of an external encoder
    bool isFMLE = false;  ///< it is an encoder
    QString fmleModifiedName;
    bool isForced = false;
};

}  // namespace aulivo
