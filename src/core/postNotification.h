#pragma once

#include "core/NotificationCenter.h"

namespace aulivo {

/// To everybody who observes that name at the default NotificationCenter.
inline void postNotification(InternedName name, const Value& sender = {})
{
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(name, sender);
}

}  // namespace aulivo
