/*
 * Carries a test's rank and its two report texts, fixed at construction, to whoever listens for
 * its type.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What a test of the network check has found out; the events that only tell how far the check is have no result.
class ConnectTesterActionEvent final : public EventClass<ConnectTesterActionEvent> {
public:
    // The finish types chain the check: `CheckerConnectTestAction` waits for the one that belongs
    // to the running test, so a test that dispatched another would not hand over to the next.
    static inline const QString DID_FINISH_RTMP_CONNECT_TEST = QStringLiteral("didFinishRtmpConnectTest");
    static inline const QString DID_FINISH_HTTP_CONNECT_TEST = QStringLiteral("didFinishHttpConnectTest");
    static inline const QString DID_FINISH_DOWN_SPEED_TEST = QStringLiteral("didFinishDownSpeedTest");
    static inline const QString WILL_START_STREAMING_TEST = QStringLiteral("willStartStreamingTest");
    static inline const QString DID_FINISH_STREAMING_TEST = QStringLiteral("didFinishStreamingTest");
    static inline const QString DID_FINISH_ALL_CONNECT_TEST = QStringLiteral("didFinishAllConnectTest");

    // The defaults serve the events without a result, such as DID_FINISH_ALL_CONNECT_TEST, which
    // is made from its type alone.
    explicit ConnectTesterActionEvent(const QString& type, int rank = 0, QString summary = {}, QString details = {})
        : EventClass(type), _rank(rank), _summary(std::move(summary)), _details(std::move(details))
    {
    }

    [[nodiscard]] int rank() const { return _rank; }
    [[nodiscard]] const QString& summary() const { return _summary; }
    [[nodiscard]] const QString& details() const { return _details; }

private:
    int _rank;
    QString _summary;
    QString _details;
};

}  // namespace aulivo
