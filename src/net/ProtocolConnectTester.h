#pragma once

#include "net/ProtocolData.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// Tries whether a server can be reached in one way, and how fast.
class ProtocolConnectTester final : public Object {
public:
    static constexpr double DELAY_CLOSE_DURATION_MSEC = 200'000;  ///< a connection that succeeded stays open so long
    static constexpr double AUTO_CLOSE_DURATION_MSEC = 500;       ///< unless the server closes it, as it is asked to

    ProtocolConnectTester(QString uri, ProtocolData candidate) : _uri(std::move(uri)), _resultData(std::move(candidate))
    {
    }
    ~ProtocolConnectTester() override { destroy(); }

    void tryConnect();
    void failAfter(double ms);  ///< since it began; nothing when it isn't under way
    void destroy();             ///< nothing is reported after it

    [[nodiscard]] const ProtocolData& resultData() const { return _resultData; }
    Callback<void(const ProtocolData&)> onResult;  ///< once, in a later turn

private:
    void statusReceived(StatusEvent& event);
    void report(int connectTime);

    QString _uri;
    ProtocolData _resultData;
    std::shared_ptr<RtmpConnection> _connection;
    double _startedAt = 0;
    Schedule::Ticket _timeOut = 0;
};

}  // namespace aulivo
