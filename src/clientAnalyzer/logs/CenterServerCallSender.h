#pragma once

#include "clientAnalyzer/ClientDataTimerSender.h"
#include "clientAnalyzer/logs/ErrorLogMessageData.h"

namespace aulivo {

/// Base of those who send lines to the center server with one call each time. Without lines they call nothing.
class CenterServerCallSender : public ClientDataTimerSender {
protected:
    using Lines = std::vector<ErrorLogMessageData>;
    using ClientDataTimerSender::ClientDataTimerSender;

    /// The lines come first, then further arguments.
    static void callingCenterServer(const QString& method, const Lines& lines, std::vector<Value> further = {});
    static void submitErrorLog(const Lines& messageList, bool isClientInfo = false);
};

}  // namespace aulivo
