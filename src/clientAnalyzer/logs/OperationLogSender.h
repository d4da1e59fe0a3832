/*
 * Sends the collected user operations as one submitOperationLog call, on activation and then every
 * five seconds.
 */
#pragma once

#include "clientAnalyzer/logs/CenterServerCallSender.h"
#include "clientAnalyzer/logs/LogSendData.h"
#include "clientAnalyzer/logs/OperationLogAnalyzer.h"

namespace aulivo {

/// Sends what the user did.
class OperationLogSender final : public CenterServerCallSender {
public:
    static constexpr double INTERVAL = 5000;

    OperationLogSender() : CenterServerCallSender(INTERVAL, std::vector<Analyzer>{make<OperationLogAnalyzer>()}) {}

protected:
    void send(const Records& datas) override
    {
        // No further arguments are given, so the call carries the user and the list of lines,
        // without the flag that submitErrorLog() adds.
        if (const auto log = std::dynamic_pointer_cast<LogSendData>(datas.front()))
            callingCenterServer(u"submitOperationLog"_s, log->lines);
    }
};

}  // namespace aulivo
