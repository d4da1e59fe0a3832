#pragma once

#include "runtime/object/Error.h"

namespace aulivo {

/// Refuses a second instance of something that exists once. Nobody throws it yet: `Singleton` leaves no way to make
/// one.
class SingletonError : public Error {
public:
    explicit SingletonError(const QString& className = {}, int id = 0)
        : Error(className + QStringLiteral(" must use with \"Singleton Pattern\"."), id)
    {
    }
};

}  // namespace aulivo
