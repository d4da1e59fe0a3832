#pragma once

#include "checker/network/CheckerCommonTestAction.h"
#include "runtime/rtmp/RtmpConnection.h"

namespace aulivo {

class StatusEvent;

/// Base of the tests that measure over a connection to a streaming server.
class ServerTestAction : public CheckerCommonTestAction {
public:
    void destroy() override;

protected:
    static constexpr int CONNECT_TIMEOUT_MSEC = 10'000;

    void connect(const QString& url);
    [[nodiscard]] const std::shared_ptr<RtmpConnection>& connection() const { return _connection; }  ///< none: closed

    virtual void connected() = 0;
    virtual void connectionFailed() = 0;  ///< at first or later; it stays open for a look at its address

    virtual void report(int rank, const QStringList& lines) = 0;  ///< ends the test
    void reportNoTest(const QString& cause);

    [[nodiscard]] double connectTimeoutDurationMsec() const override { return CONNECT_TIMEOUT_MSEC; }

private:
    void connectTimeoutHandler() override { reportNoTest(CheckerUtil::CAUSE_TIMEOUT); }
    void statusReceived(const StatusEvent& event);

    std::shared_ptr<RtmpConnection> _connection;
};

}  // namespace aulivo
