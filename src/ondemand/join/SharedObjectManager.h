#pragma once

#include "ondemand/join/OndemandServerConnectionManager.h"

namespace aulivo {

class SharedObject;

/// Reads one record that a server keeps, once, and hands out a copy of its content. Each reading ends in one event.
class SharedObjectManager final : public EventSource {
public:
    static inline const QString DID_GET_DATA = u"didGetData"_s;  ///< the value is the content
    static inline const QString ERROR = u"error"_s;              ///< also for a record without content

    explicit SharedObjectManager(std::shared_ptr<OndemandServerConnectionManager> server) : _server(std::move(server))
    {
    }

    void getData(const QString& path);
    void removeEvent();  ///< nothing is reported after it

private:
    void received();
    void failed() { finish(ERROR); }
    void finish(const QString& outcome, const Value& data = {});

    std::shared_ptr<OndemandServerConnectionManager> _server;
    std::shared_ptr<SharedObject> _object;  // none while nothing is read
};

}  // namespace aulivo
