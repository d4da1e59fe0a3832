#pragma once

#include "ondemand/join/SharedObjectManager.h"

namespace aulivo {

/// Reads what a server keeps of a recording or document: connects for it, and closes the connection however that ends.
/// Dispatches one OndemandLoadDataEvent. Has no limit of time.
class AbstractLoadFsoAction : public EventSource {
public:
    virtual void run() = 0;
    virtual void destroy();  ///< without a word

protected:
    using Server = std::shared_ptr<OndemandServerConnectionManager>;

    void connect(const Server& server, const QString& url, const ServerConnectionManager::Arguments& arguments);
    [[nodiscard]] const Server& server() const { return _server; }  ///< none before and after
    virtual void didConnect() = 0;
    virtual void connectionFailed(ConnectionManagerEvent& event);

    void getFsoData(const QString& path);
    virtual void didLoadFso(const Value& data) = 0;

    void complete();
    void sendError();

private:
    void finish(const QString& outcome);

    Server _server;
    std::shared_ptr<SharedObjectManager> _reader;  // once something is read
};

}  // namespace aulivo
