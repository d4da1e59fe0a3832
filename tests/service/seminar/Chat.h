#pragma once

#include <deque>

#include "service/seminar/Center.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// What people write to everybody or to one of them, and who may not.
class Chat {
public:
    Chat(HttpSite& site, Center& center, Script& script);

private:
    void say(const QString& name, const QString& text);
    void whisper(const QString& name, const QString& text, const QString& receiver);
    void ban(const QString& name);
    void admit(const QString& name);
    [[nodiscard]] Value message(const QString& name, const QString& text);
    void pass(const Value& message);

    Center& _center;
    std::deque<Value> _messages;       // the last ones
    std::map<QString, Value> _banned;  // by name, as clients get them
};

}  // namespace aulivo::service
