/*
 * Sends the errors that ErrorAnalyzer chose as one submitErrorLog call, on activation and then
 * every five seconds.
 */
#pragma once

#include "clientAnalyzer/logs/CenterServerCallSender.h"
#include "clientAnalyzer/logs/ErrorAnalyzer.h"
#include "clientAnalyzer/logs/LogSendData.h"

namespace aulivo {

/// Sends what went wrong.
class ErrorLogSender final : public CenterServerCallSender {
public:
    static constexpr double INTERVAL = 5000;

    ErrorLogSender() : CenterServerCallSender(INTERVAL, std::vector<Analyzer>{make<ErrorAnalyzer>()}) {}

protected:
    void send(const Records& datas) override
    {
        // The base promises at least one record, so front() exists; with the one analyzer given
        // above it holds all the lines.
        if (const auto log = std::dynamic_pointer_cast<LogSendData>(datas.front()))
            submitErrorLog(log->lines);
    }
};

}  // namespace aulivo
