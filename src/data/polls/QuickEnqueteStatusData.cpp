/*
 * Reads the state of a quick poll from a record and builds its graph along with it.
 */
#include "data/polls/QuickEnqueteStatusData.h"

#include "data/wire.h"

namespace aulivo {

std::shared_ptr<QuickEnqueteStatusData> QuickEnqueteStatusData::create(const Value& data)
{
    // Only the presence of these keys is checked. If "openedOpinion" holds nothing, graphData is
    // null but the status is still created.
    if (!data.has(u"number"_s) || !data.has(u"isReceive"_s) || !data.has(u"openedOpinion"_s))
        return nullptr;
    auto status = make<QuickEnqueteStatusData>();
    status->index = data["number"].toUInt32();
    status->isReceiving = data["isReceive"].truth();
    status->graphData = QuickEnqueteGraphData::create(data["openedOpinion"]);
    status->question = wire::text(data["question"]);
    // Capped at limits::pollNumbers: a sent 500 becomes 99.
    status->questionLength = std::min<std::uint32_t>(data["questionLength"].toUInt32(), limits::pollNumbers);
    status->useYesNo = data["useYesNo"].truth();
    return status;
}

}  // namespace aulivo
