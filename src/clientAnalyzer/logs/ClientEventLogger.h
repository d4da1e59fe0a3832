#pragma once

#include "runtime/event/Event.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class ErrorCollector;
class OperationLogCollector;

/// Tells the service what goes wrong here and what the user does. Nothing waits or fails on it; what is submitted while
/// there is no seminar is lost.
///
///     ClientEventLogger::submit(LiveClientEventNames::WARNING_PING_OUT, detail);
class ClientEventLogger final : public Singleton<ClientEventLogger> {
public:
    enum Trouble {
        STREAMING_DELAY = 2,
        DONOT_WORK_REFRESH = 3,  ///< a refresh didn't bring the stream back
    };

    /// A line of LiveClientEventNames, the detail right behind it. Goes out within five seconds.
    static void submit(const QString& message, const Value& data = {}, bool mustSend = true);
    static void submitOperation(const QString& type, const QString& data = {});

    // At once
    static void sendRelayServerLog(std::uint32_t relayServerType);  ///< from which relay the streams come
    static void noticeStreamingTrouble(const QString& streamName, int type, const Value& timeChanging = nullptr);

    /// What a failed connect or a troubled connection adds to its line; empty for all else.
    [[nodiscard]] static QString getEventDescription(const Event& event);

    using Singleton::Singleton;

protected:
    void initialize() override;

private:
    std::shared_ptr<ErrorCollector> _errorCollector;
    std::shared_ptr<OperationLogCollector> _operationCollector;
};

}  // namespace aulivo
