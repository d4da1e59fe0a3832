/*
 * Turns each pooled operation into a line, in the order of the samples. Unlike ErrorAnalyzer it
 * sets no limit, so one call grows with what was collected.
 */
#include "clientAnalyzer/logs/OperationLogAnalyzer.h"

#include "clientAnalyzer/logs/LogSendData.h"
#include "clientAnalyzer/logs/OperationLogCollectedData.h"

namespace aulivo {

OperationLogAnalyzer::OperationLogAnalyzer() : ClientDataAnalyzer({typeid(OperationLogCollectedData)}) {}

ClientDataAnalyzer::Result OperationLogAnalyzer::analyze(const DataPoolDataSet& datas)
{
    std::vector<ErrorLogMessageData> lines;
    for (const auto& operation : datas.samples<OperationLogCollectedData>())
        lines.push_back(operation->messageData());
    // Made even without lines; the sender then calls nothing.
    return make<LogSendData>(datas.collectedPeriod(), std::move(lines));
}

}  // namespace aulivo
