#pragma once

#include "clientAnalyzer/ClientAnalyzeSendData.h"
#include "clientAnalyzer/logs/ErrorLogMessageData.h"

namespace aulivo {

/// The lines that go to the center server with one call.
class LogSendData final : public ClientAnalyzeSendData {
public:
    LogSendData(Period collectedPeriod, std::vector<ErrorLogMessageData> lines)
        : ClientAnalyzeSendData(std::move(collectedPeriod)), lines(std::move(lines))
    {
    }

    const std::vector<ErrorLogMessageData> lines;
};

}  // namespace aulivo
