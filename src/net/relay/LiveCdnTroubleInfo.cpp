/*
 * Turns the server's notice about edges into a typed object. Both edge lists go through the same
 * reading of pairs, first the address, then the relay's kind.
 */
#include "net/relay/LiveCdnTroubleInfo.h"

namespace aulivo {
namespace {

LiveCdnTroubleInfo::Edges edgesFrom(const Value& pairs)
{
    LiveCdnTroubleInfo::Edges edges;
    for (const Value& pair : pairs.items())
        edges.push_back({pair[0].isNothing() ? QString() : pair[0].toText(), pair[1].toUInt32()});
    return edges;
}

}  // namespace

std::shared_ptr<LiveCdnTroubleInfo> LiveCdnTroubleInfo::create(const Value& data)
{
    if (data.isNothing())
        return nullptr;
    const auto info = make<LiveCdnTroubleInfo>();
    info->useSecondary = data["useSecondary"].truth();
    info->deprecatedEdges = edgesFrom(data["deprecated"]);
    info->recommendEdges = edgesFrom(data["recommend"]);
    info->_replyRetryFailure = data["replyRetryFailure"].truth();
    return info;
}

std::shared_ptr<LiveCdnTroubleInfo> LiveCdnTroubleInfo::clone() const
{
    const auto copy = make<LiveCdnTroubleInfo>();
    copy->useSecondary = useSecondary;
    copy->deprecatedEdges = deprecatedEdges;
    copy->recommendEdges = recommendEdges;
    return copy;
}

}  // namespace aulivo
