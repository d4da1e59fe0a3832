/*
 * Picks the pooled errors that go out together and turns them into lines, in the order of the
 * samples. Errors that must be sent take their places first, wherever they stand, and the others
 * share what is left.
 */
#include "clientAnalyzer/logs/ErrorAnalyzer.h"

#include "clientAnalyzer/logs/ErrorCollectedData.h"
#include "clientAnalyzer/logs/LogSendData.h"
#include "clientAnalyzer/logs/centerServerLog.h"

namespace aulivo {

ErrorAnalyzer::ErrorAnalyzer() : ClientDataAnalyzer({typeid(ErrorCollectedData)}) {}

ClientDataAnalyzer::Result ErrorAnalyzer::analyze(const DataPoolDataSet& datas)
{
    const auto errors = datas.samples<ErrorCollectedData>();
    // With 4 errors that must go, 6 others fit; with 12, room is -2 and no other does.
    auto room = MAX_SEND_COUNT - std::ranges::count_if(errors, [](const auto& error) { return error->mustSend; });

    std::vector<ErrorLogMessageData> lines;
    for (const auto& error : errors) {
        // The short circuit matters: only errors that needn't be sent use up room.
        if (!error->mustSend && room-- <= 0)
            continue;
        lines.push_back(error->messageData());
        centerServerLog::trace(u"[SubmitErrorLog] : "_s + lines.back().message);
    }
    return make<LogSendData>(datas.collectedPeriod(), std::move(lines));
}

}  // namespace aulivo
