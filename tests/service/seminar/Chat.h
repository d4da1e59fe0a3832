#pragma once

#include "service/seminar/Center.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// What people write to everybody, and who may not.
class Chat {
public:
    Chat(Center& center, Script& script);

private:
    void say(const QString& name, const QString& text);
    void ban(const QString& name);
    void admit(const QString& name);

    Center& _center;
    std::map<QString, Value> _banned;  ///< by name, as clients get them
};

}  // namespace aulivo::service
