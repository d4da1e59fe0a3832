#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// One state of one participant has changed: away, muted, camera off or being converted, as the event's name says.
class RemoteUserEventData final : public Object {
public:
    static std::shared_ptr<RemoteUserEventData> create(const Value& data);  ///< none without data

    QString targetUserName;
    QString targetPid;
    bool mode = false;
};

}  // namespace aulivo
