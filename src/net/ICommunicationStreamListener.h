#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Takes the messages that servers broadcast on their communication streams.
class ICommunicationStreamListener {
public:
    virtual ~ICommunicationStreamListener() = default;

    virtual void onMulticast(const Value& message) = 0;
    virtual void destroy() = 0;
};

}  // namespace aulivo
