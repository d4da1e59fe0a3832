#pragma once

#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// What clients get when they log in to the seminar, a recording or a document: all of it leads to this server.
class Settings {
public:
    Settings(RtmpServer& server, Script& script);

    void set(const QString& key, const Value& value) { _changes.set(key, value); }  ///< for logins from now on
    /// What all clients get, with the `own` settings of a kind of content (JSON) and `more` over it.
    [[nodiscard]] Value read(const char16_t* own, const Value& more = Value::record()) const;
    [[nodiscard]] bool isHost(const QString& publishId) const { return _hosts.contains(publishId); }

private:
    void closeAllBut(const QString& protocol);

    const RtmpServer& _server;
    Value _changes = Value::record();
    int _logins = 0;
    QStringList _hosts;  // by publish id
};

}  // namespace aulivo::service
